// How a tree of objects is copied: first every copy gets its memory and its slot, then the copy constructors run, and
// every Ref among their members finds its way into the copy.
#include "engine/core/Guard.h"
#include "engine/core/Log.h"
#include "engine/scene/World.h"

namespace engine {

SceneObject::SceneObject(const SceneObject& other)
    : Referable(other),
      Name(other.Name),
      CopiedWithParent(other.CopiedWithParent),
      _localPosition(other._localPosition),
      _localRotation(other._localRotation),
      _localScale(other._localScale),
      _outdated(15),
      _layer(other._layer),
      _active(other._active),
      _tag(other._tag) {}

namespace detail {

void PrepareCopy(const Referable& original, std::byte* address);
void FinishCopy(const Referable& original);

namespace {

/// What is being copied. No hook runs meanwhile, so there is one at a time.
struct Originals {
    struct Object {
        const SceneObject* From;
        int Parent;
    };  // by its place in this list
    struct Part {
        const Component* From;
        int Object;
    };
    std::vector<Object> Objects;
    std::vector<Part> Parts;
    std::vector<std::byte*> Memory;  // for the objects, then for the parts
} Now;

const std::byte* BeginOf(const Component& c) { return static_cast<const std::byte*>(dynamic_cast<const void*>(&c)); }

void Reserve(const Referable& original, size_t size, size_t offset) {
    Now.Memory.push_back(static_cast<std::byte*>(::operator new(size)));
    PrepareCopy(original, Now.Memory.back() + offset);
}

/// Below what is on its way out, some may have been destroyed at once. They are still in the lists, but have no slot.
bool HasSlot(const Referable& r) { return Places[r.Slot().Index].Generation == r.Slot().Generation; }

}  // namespace

void World::CollectForCopy(const SceneObject& o, int parent) {
    const int index = int(Now.Objects.size());
    Now.Objects.push_back({&o, parent});
    for (const Component* c : o._components)
        if (HasSlot(*c)) Now.Parts.push_back({c, index});
    for (const SceneObject* child : o._children)
        if (child->CopiedWithParent && HasSlot(*child)) CollectForCopy(*child, index);
}

SceneObject* World::Copy(const SceneObject& original) {
    Now.Objects.clear();
    Now.Parts.clear();
    Now.Memory.clear();
    CollectForCopy(original, -1);
    const Finally done([] {
        Copying = false;
        for (const auto& [from, parent] : Now.Objects) FinishCopy(*from);
        for (const auto& [from, object] : Now.Parts) FinishCopy(*from);
    });

    for (const auto& [from, parent] : Now.Objects) Reserve(*from, sizeof(SceneObject), 0);
    for (const auto& [from, object] : Now.Parts) {
        const auto* referable = reinterpret_cast<const std::byte*>(static_cast<const Referable*>(from));
        Reserve(*from, from->_class->Size, size_t(referable - BeginOf(*from)));
    }

    Copying = true;
    auto memory = Now.Memory.begin();
    auto copyOf = [](int object) { return reinterpret_cast<SceneObject*>(Now.Memory[size_t(object)]); };
    for (const auto& [from, parent] : Now.Objects) {
        auto* copy = new (*memory++) SceneObject(*from);
        copy->_components.reserve(from->_components.size());
        copy->_children.reserve(from->_children.size());
        if (parent < 0) continue;
        copy->_parent = copyOf(parent);
        copy->_parent->_children.push_back(copy);
    }
    for (const auto& [from, object] : Now.Parts) {
        Component* copy = from->_class->Copy(*memory, *from);
        copy->_class = from->_class;
        copy->_object = copyOf(object);
        copy->_object->_components.push_back(copy);
        if (!std::exchange(from->_class->Checked, true)) CheckCopy(from->_class->Name, *memory, from->_class->Size);
        ++memory;
    }
    return copyOf(0);
}

void CheckCopy(std::string_view type, const void* copy, size_t size) {
#if __has_feature(address_sanitizer)
    const auto* words = static_cast<const std::byte* const*>(copy);
    for (size_t i = 0; i < size / sizeof *words; ++i)
        for (const auto& [from, object] : Now.Parts) {
            const std::byte* begin = BeginOf(*from);
            if (words[i] < begin || words[i] >= begin + World::ClassOf(*from).Size) continue;
            Log::Error("a copy of ", type, " still leads to the original: at byte ", i * sizeof *words,
                       " it points at ", *from, "; use a Ref or a Delegate");
        }
#endif
}

}  // namespace detail
}  // namespace engine
