// How a tree of objects is copied: first every copy gets its memory and its slot, then the copy constructors run, and
// every Ref among their members finds its way into the copy.
#include "engine/core/Guard.h"
#include "engine/core/Log.h"
#include "engine/scene/World.h"

namespace engine {

SceneObject::SceneObject(const SceneObject& other)
    : Referable(other), Name(other.Name), CopiedWithParent(other.CopiedWithParent), _localPosition(other._localPosition),
      _localRotation(other._localRotation), _localScale(other._localScale), _outdated(15), _layer(other._layer),
      _active(other._active), _tag(other._tag) {}

namespace detail {

void PrepareCopy(const Referable& original, std::byte* address);
void FinishCopy(const Referable& original);

namespace {

/// What is being copied. No hook runs meanwhile, so there is one at a time.
struct Originals {
    struct Object { const SceneObject* From; int Parent; };     // the parent by its place in this list
    std::vector<Object> Objects;
    std::vector<const Component*> Components;
    std::vector<std::byte*> Memory;                             // for the objects, then for the components
} Now;

const std::byte* BeginOf(const Component& c) { return static_cast<const std::byte*>(dynamic_cast<const void*>(&c)); }

std::byte* Reserve(const Referable& original, size_t size, size_t offset) {
    auto* memory = static_cast<std::byte*>(::operator new(size));
    PrepareCopy(original, memory + offset);
    return memory;
}

}  // namespace

void World::CollectForCopy(const SceneObject& o, int parent) {
    const int index = int(Now.Objects.size());
    Now.Objects.push_back({&o, parent});
    Now.Components.insert(Now.Components.end(), o._components.begin(), o._components.end());
    for (const SceneObject* child : o._children)
        if (child->CopiedWithParent) CollectForCopy(*child, index);
}

SceneObject* World::Copy(const SceneObject& original) {
    Now.Objects.clear();
    Now.Components.clear();
    Now.Memory.clear();
    CollectForCopy(original, -1);
    const Finally done([] {
        Copying = false;
        for (const auto& [from, parent] : Now.Objects) FinishCopy(*from);
        for (const Component* c : Now.Components) FinishCopy(*c);
    });

    for (const auto& [from, parent] : Now.Objects) Now.Memory.push_back(Reserve(*from, sizeof(SceneObject), 0));
    for (const Component* c : Now.Components) {
        const auto* referable = reinterpret_cast<const std::byte*>(static_cast<const Referable*>(c));
        Now.Memory.push_back(Reserve(*c, c->_class->Size, size_t(referable - BeginOf(*c))));
    }
    Copying = true;

    auto copyOf = [](int index) { return reinterpret_cast<SceneObject*>(Now.Memory[size_t(index)]); };
    size_t next = Now.Objects.size();
    for (int i = 0; i < int(Now.Objects.size()); ++i) {
        const auto [from, parent] = Now.Objects[size_t(i)];
        SceneObject* copy = new (copyOf(i)) SceneObject(*from);
        if (parent >= 0) {
            copy->_parent = copyOf(parent);
            copy->_parent->_children.push_back(copy);
        }
        copy->_components.reserve(from->_components.size());
        for (const Component* c : from->_components) {
            std::byte* memory = Now.Memory[next++];
            Component* made = c->_class->Copy(memory, *c);
            made->_class = c->_class;
            made->_object = copy;
            copy->_components.push_back(made);
            if (!std::exchange(c->_class->Checked, true)) CheckCopy(c->_class->Name, memory, c->_class->Size);
        }
    }
    return copyOf(0);
}

#ifdef NDEBUG
void CheckCopy(std::string_view, const void*, size_t) {}
#else
static size_t SizeOf(const Component& c) { return World::ClassOf(c).Size; }

void CheckCopy(std::string_view type, const void* copy, size_t size) {
    const auto* words = static_cast<const std::byte* const*>(copy);
    for (size_t i = 0; i < size / sizeof *words; ++i)
        for (const Component* c : Now.Components)
            if (const std::byte* begin = BeginOf(*c); words[i] >= begin && words[i] < begin + SizeOf(*c))
                Log::Error("a copy of ", type, " still leads to the original: at byte ", i * sizeof *words,
                           " it points at ", *c, "; use a Ref or a Delegate");
}
#endif

}  // namespace detail
}  // namespace engine
