/*
 * Gives a film a second clock that stands still between Begins and Ends, and lets effects run by
 * it. Both methods add their moment to one list of changes, and the clock and IsOn work out their
 * answer from that list for whatever time they are asked about. Copies share the list, so a change
 * written later in the script also reaches closures that were made before it.
 */
#include "content/staging/Fear.h"

#include "content/effects/Effects.h"
#include "engine/render/particles/ParticleSystem.h"

#include <algorithm>
#include <limits>

namespace content::staging {

float Fear::operator()(float t) const {
    float passed = t, sign = -1;
    // Begun at 2 and ended at 5, it gives 7 - 5 + 2 = 4 for a t of 7. The sign goes by the place
    // in the list, so Begins and Ends have to alternate.
    for (const float at : *_changes) passed += sign * std::max(t - at, 0.f), sign = -sign;
    return passed;
}

void Fear::Begins() {
    _changes->push_back(_in.Now);
    // Whoever is added by Holds after this isn't hung.
    for (const Role* who : _held) who->Acts->Hang(_in.Now, std::numeric_limits<float>::max());
}
void Fear::Ends() {
    _changes->push_back(_in.Now);
    for (const Role* who : _held) who->Acts->GoOn(_in.Now);
}

bool Fear::IsOn(float t) const {
    return std::ranges::count_if(*_changes, [t](float at) { return at <= t; }) % 2 == 1;
}

void Fear::Shows(std::string_view effect, Vec3 place, float scale, float lasts) const {
    struct Shown {
        engine::Ref<engine::SceneObject> Copy;
        bool Stands = false;
    };
    const auto shown = std::make_shared<Shown>();
    _in.AtEnd([shown, lasts] {  // the player sees it fall
        if (!shown->Copy) return;
        shown->Copy->Get<engine::ParticleSystem>()->Play();
        engine::Destroy(shown->Copy, lasts);
    });
    const auto change =
        [fear = *this, from = _in.Now, effect = Effect(effect), shown, place, scale, lasts](float since) {
        const float t = from + since;
        // `lasts` is measured on the halted clock: shown at 2, with a fear from 3 to 6, five
        // seconds are over at 10.
        const bool stands = fear.IsOn(t), isOver = fear(t) - fear(from) > lasts;
        // Made only in its first half second, so a jump to a later time doesn't start it
        // belatedly.
        if (!shown->Copy && !isOver && since < 0.5f) {
            shown->Copy = engine::Instantiate(effect, engine::Pose{place});
            shown->Copy->SetLocalScale(scale);
        }
        if (!shown->Copy) return;
        if (isOver) return engine::Destroy(shown->Copy);
        if (shown->Stands == stands) return;
        shown->Stands = stands;
        const engine::Ref<engine::ParticleSystem> drops = shown->Copy->Get<engine::ParticleSystem>();
        stands ? drops->Pause() : drops->Play();
    };
    _in.Run(change);
}

}  // namespace content::staging
