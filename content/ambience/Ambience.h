#pragma once
// What one hears of the city itself. See AddAmbience in content/scenes/game/Ambience.cpp for what belongs together.
#include "content/ambience/Surroundings.h"
#include "engine/audio/AudioListener.h"
#include "engine/audio/AudioSource.h"
#include "engine/scene/SceneObject.h"
#include "game/people/CityAmbience.h"

namespace content {

/// Beds of sound that lie under everything, mixed by where the main camera is.
class CityAir : public engine::Component {
    struct Heard {
        engine::Ref<engine::AudioSource> Source;
        float Volume = 0;
        double Sways = 0;  ///< Where its slow change of pitch is.
    };
    void OnStarted() override;
    void OnLateFrame() override;

    Surroundings _here;
    std::vector<Heard> _beds;
    double _nextLook = 0;
    float _night = 0;
};

/// Streets, yards and tunnels answer what is heard in them.
class Acoustics : public engine::Component {
    void OnLateFrame() override;
    void OnDisabled() override { engine::AudioListener::Room = {}; }

    engine::Echoes _room;
    double _nextLook = 0;
};

/// Now and then a tune, by day another one than at night, while nothing happens that concerns him. Between two of them
/// the streets are heard.
class CityMusic : public engine::Component {
    void OnStarted() override;
    void OnFrame() override;

    engine::Ref<engine::AudioSource> _source;
    float _level = 0;
    double _next = 0;
};

/// Things that happen somewhere in the city, each in its own time and place: a horn, a gull, a ship.
class CityLife : public engine::Component {
    void OnStarted() override;
    void OnFrame() override;

    std::vector<double> _next;
};

/// Flies on as long as it is heard.
class FliesPast : public engine::Component {
public:
    engine::Vec3 Velocity{0};

private:
    void OnFrame() override;
};

/// What the hero flies past: the edge of a tower, an arch, the wall that he follows.
class Airflow : public engine::Component {
    void OnStarted() override;
    void OnLateFrame() override;

    struct Side {
        float Nearness = 0, Before = 0;
        double NextPass = 0;
    };
    engine::Ref<engine::AudioSource> _walls;
    engine::Vec3 _lastPlace{0};
    Side _sides[3];  // left, right, above
};

/// He takes off, breaks away and lands, and one hears it.
class Feats : public engine::Component {
    void OnStarted() override;
    void OnLateFrame() override;
    void Hear(const char* what, float volume) const;

    engine::Ref<engine::AudioSource> _turbo;
    float _height = 0, _fallSpeed = 0;
    bool _isOnGround = true, _landsHard = false, _crashes = false, _flies = false, _hasTurbo = false;
};

/// What he meets at speed answers by what it is made of, and by how hard he meets it.
class Collisions : public engine::Component {
    void OnStarted() override { _lastPlace = Object()->Position(); }
    void OnLateFrame() override;

    engine::Vec3 _lastPlace{0}, _velocity{0};
    double _next = 0;
};

/// Patrols that one hears long before anybody sees them: each star of the pursuit brings another, along the avenues and
/// then round the hero, a street or two away.
class Sirens : public engine::Component {
    struct Patrol {
        engine::Ref<engine::AudioSource> Source;
        engine::Vec2 From, To;  ///< Crossings.
        float Share = 0;        ///< Of its loudness.
    };
    void OnFrame() override;
    Patrol& Call(engine::Vec2 ears);
    static engine::Vec2 NextCrossing(const Patrol& patrol, engine::Vec2 ears);

    std::vector<Patrol> _patrols;
};

/// The louder layers of the action music. They run with the first one from its beginning, and come and go at bar lines.
class ActionLayers : public engine::Component {
public:
    engine::Ref<game::CityAmbience> Ambience;
    std::vector<engine::Ref<engine::AudioSource>> Layers;  ///< Above the first.
    float Bar = 1;                                         ///< Seconds.

private:
    int Wanted() const;
    void OnLateFrame() override;

    int _playing = 0;
    std::vector<float> _levels;
    float _lastTime = 0;
};

}  // namespace content
