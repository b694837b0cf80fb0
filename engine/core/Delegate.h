#pragma once
#include "engine/core/Ref.h"

#include <cstring>
#include <memory>
#include <utility>

namespace engine {

template <class>
class Delegate;

/// A call to somebody else's operation, kept in a field. It reads as none once its target is gone, and in a copied tree
/// it leads to the copy.
///
///     Delegate<void(int)> OnDamage;
///     tank->OnDamage = {this, &Turret::ShowDamage};
template <class R, class... A>
class Delegate<R(A...)> {
public:
    Delegate() = default;
    Delegate(std::nullptr_t) {}

    /// An operation of a scene object, a component, a plain part of one, or a data asset.
    template <class T, class U, class S>
        requires std::is_member_function_pointer_v<S U::*>
    Delegate(T* target, S U::*operation) : Delegate(Ref<T>(target), operation) {}
    template <class T, class U, class S>
        requires std::is_member_function_pointer_v<S U::*>
    Delegate(const Ref<T>& target, S U::*operation) : _target(Ref<U>(target)) {
        Keep(operation);
        _call = [](const Delegate& self, A... args) -> R {
            U* target = static_cast<U*>(const_cast<void*>(self._target.Raw()));
            return (target->*self.Operation<S U::*>())(std::forward<A>(args)...);
        };
    }
    /// Of a plain value inside `owner`.
    template <class T, class S>
        requires std::is_member_function_pointer_v<S T::*>
    Delegate(const Referable& owner, T* part, S T::*operation) : Delegate(Ref<T>(owner, part), operation) {}

    /// A free or static operation, or a lambda that captures nothing.
    template <class F>
        requires std::is_convertible_v<F, R (*)(A...)>
    Delegate(F function) : _free(true) {
        R (*const operation)(A...) = function;
        Keep(operation);
        _call = [](const Delegate& self, A... args) -> R {
            return self.Operation<R (*)(A...)>()(std::forward<A>(args)...);
        };
    }

    /// A lambda; it never runs once `owner` is gone. In a copied tree its captured Refs follow, a captured `this`
    /// doesn't.
    template <class F>
        requires std::is_invocable_r_v<R, F&, A...>
    Delegate(const Referable* owner, F lambda) : _target(Ref<const Referable>(owner)) {
        _lambda = std::make_shared<LambdaOf<F>>(std::move(lambda));
        _call = [](const Delegate& self, A... args) -> R {
            const std::shared_ptr<Lambda> lambda = self._lambda;  // the call may change the delegate
            return static_cast<LambdaOf<F>&>(*lambda).Function(std::forward<A>(args)...);
        };
    }

    Delegate(const Delegate& other)
        : _target(other._target), _call(other._call), _lambda(other._lambda), _free(other._free) {
        std::memcpy(_operation, other._operation, sizeof _operation);
        if (detail::Copying && _lambda) _lambda = _lambda->Copy();
    }
    Delegate(Delegate&&) = default;
    Delegate& operator=(Delegate other) noexcept {
        _target = other._target;
        _call = other._call;
        _lambda = std::move(other._lambda);
        std::memcpy(_operation, other._operation, sizeof _operation);
        _free = other._free;
        return *this;
    }

    SlotId Slot() const { return _target.Slot(); }  ///< Of the target or owner.
    explicit operator bool() const { return _call && (_free || _target); }
    /// Throws when it reads none.
    R operator()(A... args) const {
        if (!*this) [[unlikely]]
            detail::ThrowMissing("target of a call");
        return _call(*this, std::forward<A>(args)...);
    }
    friend bool operator==(const Delegate& a, const Delegate& b) {
        return a._target.Slot() == b._target.Slot() && a._target == b._target && a._call == b._call &&
               a._lambda == b._lambda && std::memcmp(a._operation, b._operation, sizeof a._operation) == 0;
    }

private:
    struct Lambda {
        virtual ~Lambda() = default;
        virtual std::shared_ptr<Lambda> Copy() const = 0;
    };
    template <class F>
    struct LambdaOf final : Lambda {
        explicit LambdaOf(F f) : Function(std::move(f)) {}
        std::shared_ptr<Lambda> Copy() const override {
            auto copy = std::make_shared<LambdaOf>(Function);
            detail::CheckCopy(TypeName<F>(), &copy->Function, sizeof(F));
            return copy;
        }
        F Function;
    };

    template <class O>
    void Keep(O operation) {
        static_assert(sizeof operation <= sizeof _operation);
        std::memcpy(_operation, &operation, sizeof operation);
    }
    template <class O>
    O Operation() const {
        O operation;
        std::memcpy(&operation, _operation, sizeof operation);
        return operation;
    }

    Ref<const void> _target;
    R (*_call)(const Delegate&, A...) = nullptr;
    std::shared_ptr<Lambda> _lambda;
    std::byte _operation[16]{};
    bool _free = false;
};

}  // namespace engine
