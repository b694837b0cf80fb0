// A copied tree leads into itself: its references, calls, listeners and parts name the copy, never the original.
#include "engine/core/Event.h"
#include "engine/core/Fresh.h"
#include "engine/core/Log.h"
#include "engine/core/RefSet.h"
#include "engine/core/Routine.h"
#include "engine/scene/Scene.h"

#include "tests/Journal.h"
#include "tests/Near.h"

using namespace engine;

namespace {

struct Bell {
    virtual void Ring() = 0;
};  // an interface that knows nothing of components

// A part lives inside its component as a plain member, yet a Ref can point to it and Owner leads
// back to the component.
struct Door : Part {
    Ref<Transform> Leaf;
    int Knocks = 0;
    void Knock() { ++Knocks; }
};

// Holds one of each kind of link that a copy has to redirect: references to a component, a part
// and an interface, a set, a map keyed by reference, an event and a delegate.
struct House : Component, Bell {
    std::vector<std::string> Names;
    Door Front, Back;
    Ref<Door> Favourite;
    Ref<House> Neighbour;
    Ref<Bell> AnyBell;
    RefSet<House> Friends;
    RefMap<House, int> Letters;
    Event<> OnRing;
    Delegate<void()> Visit;
    Fresh<int> Guests = 3;
    // A unique_ptr can't be copied, but Fresh never tries: the copy starts with an empty one.
    Fresh<std::unique_ptr<int>> Secret;
    // Built is an ordinary member, so a copy takes over its value and then adds its own OnCreated.
    int Rings = 0, Built = 0;

    void Ring() override { ++Rings; }

private:
    void OnCreated() override { ++Built; }
};

// Both houses stand under Street, so copying Street takes along both ends of the links between
// them. The members are initialised from top to bottom, and Street must stay first.
struct Copying : testing::Test {
    Ref<SceneObject> Street = NewObject("street");
    Ref<House> One = NewObject("one", Street)->Add<House>(), Two = NewObject("two", Street)->Add<House>();
    void TearDown() override {
        while (!Scene::Roots().empty()) DestroyNow(Scene::Roots().front());
        RunFrames(1);
    }
};

}  // namespace

TEST_F(Copying, ReferencesAndListenersFollow) {
    // Stands beside Street, not under it, so links to it have no counterpart in the copy and go on
    // naming this very house.
    const Ref<House> outside = NewObject("outside")->Add<House>();
    One->Favourite = &One->Back;
    One->Back.Leaf = Two->Object();
    One->Neighbour = Two;
    One->AnyBell = Two.Raw();
    One->Friends = {One, Two, outside};
    One->Letters[Two] = 5;
    One->Visit = {&Two->Front, &Door::Knock};
    One->OnRing.Wire(Two.Raw(), &House::Ring);
    // Even the reference captured by a wired lambda has to be redirected to the copy.
    One->OnRing.Wire(Two.Raw(), [friendly = Two] { friendly->Ring(); });
    One->OnRing.Add(outside.Raw(), &House::Ring);  // at run time: not copied
    One->Guests = 8;
    *One->Secret = std::make_unique<int>(1);

    const Ref<SceneObject> copy = Instantiate(Street);
    const Ref<House> one = copy->Find("one")->Get<House>(), two = copy->Find("two")->Get<House>();
    EXPECT_EQ(one->Favourite.Raw(), &one->Back);
    EXPECT_EQ(one->Favourite->Owner(), one.Raw());
    EXPECT_EQ(one->Back.Leaf, two->Object());
    EXPECT_EQ(one->Neighbour, two);
    one->AnyBell->Ring();
    EXPECT_TRUE(one->Friends.contains(one) && one->Friends.contains(two) && one->Friends.contains(outside));
    EXPECT_FALSE(one->Friends.contains(One));
    EXPECT_EQ(one->Letters.at(two), 5);
    one->Visit();
    one->OnRing();
    EXPECT_EQ(two->Front.Knocks, 1);
    // Three rings: one through AnyBell, one from the wired method and one from the wired lambda.
    // The knock came through Visit.
    EXPECT_EQ(two->Rings, 3);
    EXPECT_EQ(Two->Rings + Two->Front.Knocks + outside->Rings, 0);
    EXPECT_EQ(one->Guests, 3);
    EXPECT_FALSE(*one->Secret);
    EXPECT_EQ(one->Built, 2);  // its own hook ran on what the original had

    // Only instantiating resets a Fresh. An ordinary C++ copy keeps the value, here 8.
    const Fresh<int> ordinary = One->Guests;
    EXPECT_EQ(ordinary, 8);
    // A component can't be copied by value: its copy constructor throws outside of Instantiate.
    EXPECT_THROW(House byValue = *One, std::logic_error);
}

TEST_F(Copying, TemplatesNeverLive) {
    const Ref<SceneObject> plan = NewTemplate("plan");
    const Ref<House> house = plan->Add<House>();
    NewObject("garden", plan)->SetLocalPosition({0, 0, 5});
    const Ref<SceneObject> marked = NewObject("own work", plan);
    // Leaves this child out of copies, which is why the built house has one child and not two.
    marked->CopiedWithParent = false;
    house->Neighbour = house;
    RunFrames(1);
    EXPECT_EQ(house->Built, 0);
    EXPECT_TRUE(plan->IsTemplate() && plan->Children()[0]->IsTemplate());
    EXPECT_FALSE(plan->IsActive());

    Street->SetPose({{10, 0, 0}, FromEuler(0, 90, 0)});
    // The pose counts in the world although Street is moved and turned: the garden, 5 ahead of the
    // house, lands at (1, 2, 3 + 5). Built is 1 because the template's own hook never ran.
    const Ref<House> built = Instantiate(house, Pose{{1, 2, 3}}, Street);
    EXPECT_EQ(built->Built, 1);
    EXPECT_EQ(built->Neighbour, built);
    EXPECT_EQ(built->Object()->Children().size(), 1u);
    ExpectNear(built->Object()->Children()[0]->Position(), {1, 2, 8});
    plan->SetLocalPosition({0, 1, 0});
    EXPECT_EQ(Instantiate(plan, Street)->LocalPosition(), Vec3(0, 1, 0));  // without a pose: where it was
    // A copy takes over the switched-off state, so its OnCreated waits and Built stays 0.
    plan->SetActive(false);
    EXPECT_EQ(Instantiate(house)->Built, 0);
    DestroyNow(plan);
}

#if __has_feature(address_sanitizer)
namespace {
// Keeps a raw pointer, which, unlike a Ref, isn't redirected when the component is copied.
struct Careless : Component {
    Careless* Self = nullptr;
    Event<> OnCall;
};
int Complaints;
}  // namespace

TEST_F(Copying, PointersBackIntoTheOriginalAreReported) {
    const Log::Reader before = Log::SetReader([](Log::Level, const std::string&) { ++Complaints; });
    const Ref<Careless> careless = NewObject("careless")->Add<Careless>();
    careless->Self = careless.Raw();
    careless->OnCall.Wire(careless.Raw(), [self = careless.Raw()] { self->Self = nullptr; });
    Instantiate(careless);
    Log::SetReader(before);
    // One complaint for the field Self and one for the pointer captured by the wired listener.
    EXPECT_EQ(Complaints, 2);
}
#endif

TEST_F(Copying, LookupFindsBasesAndInterfaces) {
    // Bell is the second base of House, so its address differs from that of the component. The
    // lookup must return the adjusted pointer, as the cast does.
    EXPECT_EQ(One->Object()->Get<Bell>().Raw(), static_cast<Bell*>(One.Raw()));
    EXPECT_EQ(One->Object()->Get<Component>(), One);
    // Get looks at the object alone, FirstInChildren also below it.
    EXPECT_EQ(Street->Get<Bell>(), nullptr);
    EXPECT_EQ(Street->FirstInChildren<Bell>(), Ref<Bell>(One.Raw()));
    One->Object()->SetActive(false);
    // Switched-off objects are passed over unless the argument asks for them; Scene::First passes
    // over them too.
    EXPECT_EQ(Street->InChildren<House>(), std::vector{Two});
    EXPECT_EQ(Street->InChildren<House>(true), (std::vector{One, Two}));
    EXPECT_EQ(Scene::First<House>(), Two);
    EXPECT_EQ(NewObject("room", Two->Object())->InParents<House>(), Two);
    Two->Object()->SetTag("Home");
    EXPECT_EQ(Scene::FirstTagged("Home"), Two->Object());
    EXPECT_EQ(Scene::Find("street/two/room")->Parent(), Two->Object());
}
