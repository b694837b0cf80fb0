#pragma once
#include "content/people/Outing.h"
#include "engine/core/Fresh.h"

namespace game {
class AIPedestrianController;
class GenericEventReceiver;
}  // namespace game

namespace content {

/// How one of the street's people carries himself and what he has eyes for. Sits on a figure, above its `Stride`, and
/// reads off the pedestrian above what he is about.
class Townsman : public engine::Component {
public:
    float Female = 0, Fat = 0, Age = 0;  ///< Of the figure.
    Habit Signals = Habit::None;         ///< What his hands do as long as somebody wants it.

private:
    void OnStarted() override;
    void OnFrame() override;
    void BeHeard() const;
    void PickThing();
    Habit Carries() const;
    void LookAbout(double now);
    void LookAtHero(Vec3 hero, float speed, double now);

    Ref<game::AIPedestrianController> _person;
    Ref<Stride> _legs;
    Ref<Outing> _outing;
    Ref<game::GenericEventReceiver> _shoes;
    engine::RandomSource _chance{1};
    float _nerve = 0.5f;                        // 0 timid, 1 bold
    double _glance = 0, _knows = 0, _eyes = 0;  // game time: looks elsewhere; the hero is nothing new; he looks at him
    Habit _marvels = Habit::None;
    Vec3 _heroWas{0};
};

}  // namespace content
