// When particles are born, how they fly and end, without a picture.
#include "engine/FrameLoop.h"
#include "engine/physics/Collider.h"
#include "engine/render/particles/ParticleSystem.h"
#include "tests/engine/physics/Stage.h"

using namespace engine;

// Steps the simulation by hand in frames of a chosen length and looks at the particles themselves.
class Particles : public Stage {
protected:
    /// What most tests begin with: nothing is born of itself, and nothing dies.
    static Ref<ParticleSystem> Make() {
        const auto system = NewObject("sparks")->Add<ParticleSystem>();
        system->Life = Vec2(100);
        system->Most = 100000;
        system->Seed = 7;
        return system;
    }
    static void Run(double seconds, double frame) {
        // Rounding matters, as a quotient such as 1 / 0.04 may fall just short of a whole number
        // and would lose a frame when cut off.
        for (int i = 0; i < RoundToInt(seconds / frame); ++i) FrameLoop::Run(frame);
    }
};

TEST_F(Particles, AreAsManyAtAnyFrameRate) {
    // The lengths run from far finer than the bursts are apart to longer than a whole round of
    // `loop`, which lasts 0.2 s. In a frame of 0.25 s a round ends and the next begins, and no
    // burst may get lost.
    for (const double frame : {0.001, 1 / 60.0, 0.04, 0.25}) {
        SCOPED_TRACE(frame);
        const auto once = Make(), loop = Make(), changing = Make();
        once->Rate = 333;  // for one second
        once->Delay = 0.1f;
        once->Bursts = {{0, 5}, {0.5f, 7}, {1, 11}};
        loop->Loops = true;
        loop->Duration = 0.2f;
        loop->Bursts = {{0.1f, 3}};
        changing->Duration = 100;
        FrameLoop::Run(frame);  // the first frame shows the beginning
        // The delay of 0.1 s holds even where a frame takes 0.25 s, because the first frame does
        // not move time on.
        EXPECT_EQ(once->Count(), 0);
        Run(1, frame);
        // The new rate counts from now on: 2 s at 50 make 100. The second that passed without
        // births must not be made up for.
        changing->Rate = 50;
        Run(2, frame);
        // The burst at 1 s falls on the very end of the emission and still counts.
        EXPECT_EQ(once->Count(), 333 + 5 + 7 + 11);
        EXPECT_FALSE(once->IsEmitting());
        // 3 s hold 15 rounds of 0.2 s, with one burst of 3 in each.
        EXPECT_EQ(loop->Count(), 15 * 3);
        EXPECT_NEAR(changing->Count(), 100, 1);
        // Gives the next frame length an empty stage. The test framework's own set-up and
        // tear-down still enclose the loop, so the calls stay in pairs.
        TearDown();
        SetUp();
    }
}

TEST_F(Particles, StandWhereTheyWouldHadTheyBeenWatched) {
    const auto make = [] {
        const auto system = Make();
        system->Object()->SetPosition({3, 2, 1});
        system->Rate = 40;
        system->Duration = 2;
        system->Speed = {2, 9};
        system->Life = {0.5f, 3};
        system->Drag = 0.8f;
        system->Gravity = 0.7f;
        system->Spin = {-90, 90};
        system->Shape.Radius = 0.5f;
        system->Shape.Spread = 40;
        return system;
    };
    const auto played = make(), ahead = make();
    // One call for 1.5 s stands against 300 frames of 5 ms below. Both systems have the same seed,
    // so each particle has its counterpart.
    ahead->Simulate(1.5f);
    FrameLoop::Run(0.02);
    Run(1.5, 0.005);
    const auto byNumber = [](const ParticleSystem& system) {
        auto particles = system.Particles();
        // The order in the list is no promise, so the particles are paired by their number.
        std::ranges::sort(particles, {}, &ParticleSystem::Particle::Number);
        return particles;
    };
    const auto a = byNumber(*played), b = byNumber(*ahead);  // the latter was paused all the time
    ASSERT_EQ(a.size(), b.size());
    ASSERT_GT(a.size(), 20u);
    for (size_t i = 0; i < a.size(); ++i) {
        EXPECT_LT(Distance(a[i].Place, b[i].Place), 0.002f);
        EXPECT_NEAR(a[i].Turn, b[i].Turn, 0.1f);
        EXPECT_NEAR(a[i].Age, b[i].Age, 0.001f);
    }
    ahead->Play();
    Run(0.1, 0.02);
    EXPECT_NE(ahead->Particles()[0].Age, b[0].Age);
}

TEST_F(Particles, TellWhatTheyMeetAndComeToRest) {
    // The block is 1 high with its middle at -0.5, so its top is at 0, where the hits are
    // expected.
    const Ref<SceneObject> ground = Block({0, -0.5f, 0}, {20, 1, 20});
    const auto drops = Make();
    drops->Object()->SetPosition({0, 2, 0});
    drops->Bursts = {{0, 10}};
    drops->Gravity = 1;
    drops->Collides = true;
    int met = 0;
    drops->OnCollision.Add(drops.Raw(), [&](const ParticleHit& hit) {
        ++met;
        EXPECT_EQ(hit.Object, ground);
        EXPECT_NEAR(hit.Point.y, 0, 0.001f);
        EXPECT_GT(hit.Normal.y, 0.99f);
        EXPECT_LT(hit.Velocity.y, -1);
        // Clearing at the third hit must neither upset the walk over the particles nor swallow the
        // other seven hits, which are still told.
        if (met == 3) drops->Clear();  // in the middle of it
    });
    Run(0.7, 0.02);
    EXPECT_EQ(met, 10);
    EXPECT_EQ(drops->Count(), 0);

    // The listener expects a fall faster than 1, which need not hold for drops that are settling.
    drops->OnCollision.Clear();
    drops->Play();
    Run(4, 0.02);
    for (const auto& drop : drops->Particles()) {
        EXPECT_TRUE(drop.Rests);
        EXPECT_NEAR(drop.Place.y, 0, 0.05f);
    }
}

TEST_F(Particles, StopAndClearWithTheirChildren) {
    const auto fire = Make();
    const auto smoke = NewObject("smoke", fire->Object())->Add<ParticleSystem>();
    smoke->Life = Vec2(100);
    for (const auto& system : {fire, smoke}) {
        system->Loops = true;
        system->Rate = 50;
    }
    Run(1, 0.02);
    const int count = smoke->Count();
    EXPECT_GT(count, 40);
    // Without arguments this ends the births here and in the children, but lets the living
    // particles be.
    fire->Stop();
    EXPECT_FALSE(smoke->IsEmitting());
    Run(0.5, 0.02);
    EXPECT_EQ(smoke->Count(), count) << "they live on";
    EXPECT_TRUE(fire->IsAlive());
    // Removes only the fire's own particles at once. The system still counts as alive as long as
    // its child has some.
    fire->Stop(ParticleSystem::Living::Go, ParticleSystem::Children::Left);
    EXPECT_EQ(fire->Count(), 0);
    EXPECT_EQ(smoke->Count(), count);
    EXPECT_TRUE(fire->IsAlive()) << "its smoke does";
    fire->Stop(ParticleSystem::Living::Go);
    EXPECT_FALSE(fire->IsAlive());

    // Playing the parent starts the children again too, as the count of the smoke shows.
    fire->Play();
    Run(0.2, 0.02);
    EXPECT_GT(smoke->Count(), 0);
    const Ref<SceneObject> copy = Instantiate(Ref<SceneObject>(fire->Object()));
    EXPECT_EQ(copy->Get<ParticleSystem>()->Count(), 0) << "a copy begins anew";
    fire->Object()->SetActive(false);
    EXPECT_FALSE(smoke->IsAlive());
}

TEST_F(Particles, StayInTheirSpace) {
    const Ref<SceneObject> car = NewObject("car");
    const auto make = [&](ParticleSettings::Space space) {
        const auto system = Make();
        system->Object()->SetParent(car);
        system->In = space;
        system->Frame = car;
        system->Bursts = {{0, 1}};
        return system;
    };
    const auto left = make(ParticleSettings::Space::World), sits = make(ParticleSettings::Space::Object),
               rides = make(ParticleSettings::Space::Frame);
    FrameLoop::Run(0.02);
    // Each system has borne one particle at the origin before the car moves. The one in world
    // space must stay there, the two others must go along to x = 5.
    car->SetPose({{5, 0, 0}, AngleAxis(90, Up)});
    rides->Object()->SetPosition({9, 9, 9});  // after its particle's birth it may go where it likes
    FrameLoop::Run(0.02);
    const auto place = [](const Ref<ParticleSystem>& system) {
        // Places are kept in the space of the system, so they can only be compared after this step
        // into the world.
        return TransformPoint(system->SpaceToWorld(), system->Particles()[0].Place);
    };
    EXPECT_LT(Distance(place(left), {0, 0, 0}), 0.001f);
    EXPECT_LT(Distance(place(sits), {5, 0, 0}), 0.001f);
    EXPECT_LT(Distance(place(rides), {5, 0, 0}), 0.001f);
}
