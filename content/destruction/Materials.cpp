#include "content/destruction/Materials.h"

#include "content/city/BuildingForms.h"

namespace content {

static MaterialRef Walls(const char* keyword) {
    const MaterialRef walls = WallMaterial(true);
    if (keyword) walls->SetKeyword(keyword, true);
    return walls;
}

const MaterialRef& PlainWalls() {
    static const MaterialRef made = Walls(nullptr);
    return made;
}

const MaterialRef& PiercedWalls() {
    static const MaterialRef made = Walls("HOLES");
    return made;
}

const MaterialRef& BrokenWalls() {
    static const MaterialRef made = Walls("BROKEN");
    return made;
}

const MaterialRef& BrokenFloors() {
    static const MaterialRef made = engine::Material::Create("BrokenFloors");
    return made;
}

const MaterialRef& RoomMaterial(bool isEdge) {
    static const std::array made = [] {
        std::array both{engine::Material::Create("Room"), engine::Material::Create("Room")};
        both[1]->SetKeyword("EDGE", true);
        return both;
    }();
    return made[isEdge];
}

}  // namespace content
