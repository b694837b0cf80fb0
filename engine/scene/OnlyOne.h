#pragma once
#include "engine/core/Ref.h"

namespace engine {

namespace detail {
class OneOfAKind {
public:
    virtual void BecomeInstance() = 0;  ///< When it is created.

protected:
    ~OneOfAKind() = default;
};
}  // namespace detail

/// What a scene has one of: the sea, the HUD, the hero. Others find it by `Instance()`, whenever they ask and whenever
/// it comes: it enters itself when it is created, before its own `OnCreated`. A later one takes its place.
///
///     class Sea : public Component, public OnlyOne<Sea> {};
///     if (const Ref<Sea> sea = Sea::Instance()) sea->Splash(place);
template <class T>
class OnlyOne : public detail::OneOfAKind {
public:
    static Ref<T> Instance() { return _instance; }  ///< None before its creation and after its end.

protected:
    /// For the `OnCreated` of a kind whose first one stays: whether this is another one. Then the first one is the
    /// instance again, and this one is to go.
    bool IsSurplus() {
        if (!_former) return false;
        _instance = _former;
        return true;
    }
    static Ref<T> Former() { return _former; }  ///< Also for `OnCreated`: whose place this one has taken.

private:
    void BecomeInstance() final {
        _former = _instance;
        _instance = static_cast<T*>(this);
    }

    static inline Ref<T> _instance, _former;
};

}  // namespace engine
