#pragma once
#include "content/people/Crossing.h"
#include "content/people/Townsfolk.h"

namespace content {

/// People round a crossing: where they go, what they stay for, how they keep out of each other's way and what they make
/// of the hero.
class StreetCrowd : public engine::Component {
public:
    enum class Doing : uint8_t { Walks, Waits, Window, Stands, Talks, Sits, Jogs };
    enum class Mood : uint8_t { Calm, Stares, LooksUp, Marvels, Flinches, Flees, Cowers, Falls, Films, Limp };

    std::shared_ptr<content::Crossing> Crossing;
    Ref<SceneObject> Hero;  ///< May be none.
    int Count = 0;          ///< 0: as many as the hour has.
    float Hour = 12.5f;
    float Rain = 0;
    Vec2 Focus{0};  ///< Where the player is: they live round it.

    void Fill();
    /// Something terrible happens there.
    void Alarm(Vec3 from, float radius);
    /// For pictures: somebody who does this, the `which`th.
    Ref<SceneObject> Find(Doing doing, int which = 0) const;
    Ref<SceneObject> Find(Mood mood, int which = 0) const;

private:
    struct Person {
        Townsman Body;
        Doing Does = Doing::Walks;
        Mood Feels = Mood::Calm;
        engine::RandomSource Chance{1};
        float Nerve = 0.5f;  // 0 timid, 1 bold
        float Lane = 11;     // metres from the middle of the street
        float Pace = 1.3f;
        Vec2 Corner{1, 1};  // the quarter that he is in
        Vec2 Goal{0};
        int Leg = 0;       // of his way: 0 to the corner, 1 over the road, 2 away from it
        int Crosses = -1;  // which road, while he does or waits for it
        Vec2 OutTo{0};
        float Until = 0, React = 0, Glance = 0;  // game time
        Vec2 Wish{0};
        float Think = 0, Stuck = 0;  // seconds
        int Partner = -1;
        Ref<SceneObject> Held;
        Habit Carries = Habit::None, Rests = Habit::None;
        int Seat = -1;
        int Beside = -1;  // whom he goes with
        float Side = 1;
        float Knows = 0;  // until then the hero is nothing new
        int Greets = 0, Tries = 0;
        Vec3 Feared{0};
    };

    void OnStarted() override;
    void OnFrame() override;
    void Live(Person& person, float now, float dt);
    void Walk(Person& person, float now);
    void Talk(Person& person, float now);
    void Accompany(Person& person, float now);
    void React(Person& person, float now, float dt);
    void Notice(float now);
    void Meet(float now);
    void Choose(Person& person, Vec2 towards, float pace, float now, bool flees);
    void SetOut(Person& person, float now, bool anywhere);
    void Settle(float now);
    Vec2 Way(const Person& person) const;

    std::vector<Person> _people;
    Vec3 _heroWas{0}, _heroMoves{0};
    Vec2 _eye{0};  // the player's
    float _heroSpeed = 0, _noticed = -100;
};

}  // namespace content
