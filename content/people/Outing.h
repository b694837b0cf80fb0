#pragma once
#include "content/people/Seats.h"
#include "content/people/Stride.h"

namespace game {
class AIPedestrianController;
class TavroWaypoint;
}  // namespace game

namespace content {

/// What one of the street's people is out for, besides going round his block: he walks beside somebody, stands and
/// talks, rests on a seat, crosses to the next block once the cars stand. It leads the pedestrian above it as long as
/// nothing else concerns him.
class Outing : public engine::Component {
public:
    // ---- for eyes and hands ----
    Habit Hands = Habit::None;
    std::optional<Vec3> LooksAt;
    float SeatHeight = 0;  ///< Metres above his ground; 0: he is on his feet.

private:
    enum class Doing { Walks, Waits, Crosses, Talks, GoesToSeat, Sits };

    void OnStarted() override;
    void OnEnabled() override { _all.push_back(this); }
    void OnDisabled() override { std::erase(_all, this); }
    void OnFrame() override;

    bool IsLeft() const;        // nothing else concerns him
    bool IsFrightened() const;  // or taken over
    void BreakOff();
    void Decide(double now);

    // ---- company ----
    void BringCompany();
    void Accompany();
    void StandTogether(double now);
    void Converse(double now);
    Vec3 PlaceInRing(int number) const;
    int CompanySize() const { return 1 + int(_companions.size()); }

    // ---- crossing ----
    void ConsiderCrossing();
    void Cross(double now);

    // ---- resting ----
    void ConsiderSeat(float reach);
    void GoToSeat(double now);
    void Sit(double now);

    void GoTo(Vec3 place);
    void Face(Vec3 place);

    static inline std::vector<Outing*> _all;

    Ref<game::AIPedestrianController> _person;
    engine::RandomSource _chance{1};
    Doing _doing = Doing::Walks;
    double _until = 0, _next = 0;  // game time: of what he does; of his next thought

    Ref<Outing> _host;  // with whom he is out
    std::vector<Ref<Outing>> _companions;
    int _number = 0;   // among them; the host is 0
    Vec3 _ring{0};     // the middle of those who stand together
    int _speaker = 0;  // the host knows who
    double _speaks = 0, _glance = 0;

    bool _isAtCorner = true;  // and has decided whether he crosses
    Vec3 _way{0}, _beyond{0};
    engine::Int2 _crossing{0};
    Ref<game::TavroWaypoint> _nextRound;

    std::optional<Seat> _seat;
    float _seated = 0;  // 0..1
};

}  // namespace content
