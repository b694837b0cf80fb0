#pragma once
// A vehicle of the street traffic: its body on two springs, its driver, and what one sees of both.
#include "content/traffic/Lane.h"
#include "engine/physics/Hit.h"
#include "engine/physics/RigidBody.h"
#include "engine/physics/Touch.h"
#include "engine/scene/SceneObject.h"

namespace content {

struct VehicleDesign;

struct CarKind {
    const char* Design;
    float Mass, Speed, Acceleration;  ///< kg, m/s, m/s²
    float Share;                      ///< Of the traffic.
    float Aside = 0;                  ///< Metres to the right of the lane.
    int Width = 8;                    ///< Of its bends: see `Lane`.
    bool HasTwoWheels = false;
    const char* Trailer = nullptr;
};
std::span<const CarKind> CarKinds();

class RoadCar : public engine::Component, public engine::ContactListener {
public:
    static engine::Ref<RoadCar> Make(const CarKind& kind, std::shared_ptr<const Lane> lane, float way, bool isShown);
    static inline std::vector<RoadCar*> All;
    static inline bool AsWritten = false;  ///< Drives by the plain rules alone, to compare.
    static inline double Seconds = 0;      ///< Of processor time that all of them took.

    static inline int Made = 0, Crashes = 0, PeopleHit = 0, HeroHit = 0;  ///< Harder than 2 m/s, by those who drive.

    static inline bool LogsCrashes = false;
    static inline engine::Ref<engine::SceneObject> LastWreck;

    const CarKind* Kind = nullptr;
    std::shared_ptr<const Lane> Way;
    float HalfLength = 2, HalfWidth = 0.9f, Height = 1.4f;
    engine::Ref<engine::RigidBody> Body, Trailer;
    float Health = 100;

    float Speed() const { return _speed; }
    float At() const { return _at; }
    bool IsLost() const { return _isLost; }
    bool WaitsAtLight() const { return _waitsAtLight; }
    float OffLane() const;  ///< Metres.
    const char* Why() const { return _why; }
    void LoseControl();
    void Burn(float seconds = 5) { _burning = std::max(_burning, seconds); }

private:
    struct Ahead {
        float Gap = 1000, Speed = 0;  ///< From the nose; along the own way.
        engine::Hit What;
    };

    void OnEnabled() override { All.push_back(this); }
    void OnDisabled() override { std::erase(All, this); }
    void OnPhysicsStep() override;
    void OnFrame() override;
    void OnDestroyed() override;
    void OnContactBegan(const engine::Contact& contact) override;

    bool Stand();
    bool Spring(const engine::RigidBody& body, Vec3 point, float* wheel);
    void Drive();
    void DriveAsWritten();
    void Steer(float curve);
    Ahead Look(float reach) const;
    engine::Hit CastAlong(float from, float to, float aside, float margin, uint32_t layers) const;
    bool IsCutOff() const;
    bool IsCrossed(const Lane::StopLine& line) const;
    bool IsFree(float aside, float reach) const;
    float RedAhead();
    bool IsCrossingFull(const Lane::StopLine& line) const;
    bool IsSomebodyComing() const;
    void ThinkAside(const Ahead& ahead);
    void Explode();

    struct Wheels {
        engine::Ref<engine::SceneObject> Object;
        Vec3 Rest;
        bool Steers, IsFront;
    };

    float _at = 0, _speed = 0, _steer = 0, _yaw = 0, _acceleration = 0, _sideways = 0;
    float _aside = 0, _asideWanted = 0, _asideUntil = 0;  // metres to the right; metres along the lane
    float _blocked = 0, _reversing = 0, _patience = 0;
    float _character = 1;
    float _frontAxle = 1.4f, _backAxle = -1.4f, _radius = 0.34f;
    float _frontWheel = 0, _backWheel = 0, _spin = 0, _pitch = 0, _roll = 0;
    float _burning = 0;
    bool _isGrounded = false, _isLost = false, _isBraking = false, _waitsAtLight = false, _isExploded = false;
    const Lane::StopLine* _entered = nullptr;
    int _next = -1;  // as written: the point driven to
    const char* _why = "";
    double _lastSpark = 0, _asideSince = 0, _lostAt = 0;
    Vec3 _lastTouch{0};

    std::vector<Wheels> _wheels;
    engine::Ref<engine::SceneObject> _shell, _brakeLamps, _rightLamps, _leftLamps, _handlebar, _fire;
};

}  // namespace content
