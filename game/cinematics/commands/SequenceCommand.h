/*
 * Wraps plain functions with one parameter or none, so that a marker's data can call them all
 * alike. The parameter's type picks, at compile time, the Argument overload that reads the text,
 * the object or the asset. Unreadable text throws before the function runs, while a lost object or
 * asset is warned about and arrives as null.
 */
#pragma once
#include "engine/core/Log.h"
#include "engine/scene/SceneObject.h"
#include "game/cinematics/commands/DynamicMethodMarker.h"

#include <charconv>
#include <functional>
#include <stdexcept>

namespace game {

/// A function that a marker can call: without a parameter, or with one that its text or its object becomes.
class SequenceCommand {
public:
    SequenceCommand(void (*function)()) : _call([function](const MethodCallData&) { function(); }) {}
    // The null pointer is not read; its type alone chooses the overload. Functions must take their
    // parameter by value, as there is no pointer to a reference.
    template <class P>
    SequenceCommand(void (*function)(P))
        : _call([function](const MethodCallData& call) { function(Argument(call, static_cast<P*>(nullptr))); }) {}

    void operator()(const MethodCallData& call) const { _call(call); }

private:
    static std::string Argument(const MethodCallData& call, std::string*) { return call.stringArgument; }

    static bool Argument(const MethodCallData& call, bool*) {
        const std::string& text = call.stringArgument;
        if (text == "true" || text == "True") return true;
        if (text == "false" || text == "False") return false;
        throw std::invalid_argument("neither true nor false: " + text);
    }

    // A bool is arithmetic too, but the plain overload above wins for it.
    template <class Number>
        requires std::is_arithmetic_v<Number>
    static Number Argument(const MethodCallData& call, Number*) {
        const std::string& text = call.stringArgument;
        const char* const end = text.data() + text.size();
        Number number{};
        const auto read = std::from_chars(text.data(), end, number);
        // The whole text must be the number: "12" is read, while "12 s", " 12", "+12" and an empty
        // text throw, as does a value out of range.
        if (read.ec != std::errc() || read.ptr != end) throw std::invalid_argument("no such number: " + text);
        return number;
    }

    /// The thing itself, or what it has of that kind.
    template <class T>
    static Ref<T> Argument(const MethodCallData& call, Ref<T>*) {
        Referable* const given = call.exposedObjectArgument.Raw();
        if (!given) Log::Warning("the command ", call.methodName, " has lost its object");
        // A thing that is not a T itself leads to its scene object, and from there to the T on it.
        // So a marker may name any component of a figure to reach its animator.
        if (T* const meant = dynamic_cast<T*>(given)) return meant;
        auto* const component = dynamic_cast<Component*>(given);
        SceneObject* const object = component ? component->Object() : dynamic_cast<SceneObject*>(given);
        if constexpr (std::is_same_v<T, SceneObject>)
            return object;
        else
            return object ? object->Get<T>() : nullptr;
    }

    template <class T>
    static std::shared_ptr<T> Argument(const MethodCallData& call, std::shared_ptr<T>*) {
        if (!call.exposedAssetArgument) Log::Warning("the command ", call.methodName, " has lost its asset");
        // An asset of another kind becomes null without a warning.
        return std::dynamic_pointer_cast<T>(call.exposedAssetArgument);
    }

    std::function<void(const MethodCallData&)> _call;
};

}  // namespace game
