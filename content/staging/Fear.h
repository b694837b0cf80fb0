#pragma once
#include "content/staging/Screenplay.h"

#include <memory>

namespace content::staging {

/// While the child is afraid, nothing round it falls. This is the time of all that does: it stands meanwhile, and goes
/// on as if nothing had been. What hangs is written as it would move, and asks here how late it is:
///
///     s.Always([=](float t) { Dive(*gull, fear(t)); });
class Fear {
public:
    explicit Fear(Screenplay& in) : _in(in) {}
    void Begins();
    void Ends();
    void Holds(Role& who) {
        _held.push_back(&who);
    }  ///< He is in the air, or that is what he thinks: not even a blink.

    float operator()(float t) const;
    bool IsOn(float t) const;

    /// An effect whose drops and splinters stay in the air, too.
    void Shows(std::string_view effect, Vec3 place, float scale = 1, float lasts = 5) const;

private:
    Screenplay& _in;
    std::vector<Role*> _held;
    std::shared_ptr<std::vector<float>> _changes = std::make_shared<std::vector<float>>();  // copies share it
};

}  // namespace content::staging
