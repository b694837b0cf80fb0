#include "content/gallery/Gallery.h"

#include "engine/core/Routine.h"
#include "engine/scene/Scene.h"

namespace content {

engine::Routine CityGallery();

void RegisterGallery() {
    engine::Scene::Register("City", CityGallery);
}

}  // namespace content
