/*
 * Checks which trigger messages arrive, in which order and in which step, for characters, bodies
 * and things that stand still. Reporter turns each message into a short entry in the shared
 * journal, and After runs some steps and takes out what was written meanwhile. A test therefore
 * reads as a row of changes, each followed by the entries it must cause.
 */
#include "engine/physics/Touch.h"
#include "tests/Journal.h"
#include "tests/engine/physics/Stage.h"

using namespace engine;

/// Writes down what its object is told.
class Reporter : public Component, public TriggerListener {
public:
    std::string Name;

private:
    // An entry is the listener, a sign and the other object: "hole+hero" for entering, "hole=hero"
    // for staying, "hole-hero" for leaving.
    void OnTriggerEntered(const Ref<Collider>& other) override { Note(Name + "+" + other->Object()->Name); }
    void OnTriggerStayed(const Ref<Collider>& other) override { Note(Name + "=" + other->Object()->Name); }
    void OnTriggerLeft(const Ref<Collider>& other) override { Note(Name + "-" + other->Object()->Name); }
};

class TriggerTest : public Stage {
protected:
    // The journal is shared by all tests, so entries left by an earlier one must go first.
    void SetUp() override { Journal.clear(); }

    // Without reports the object just gets its name, which then turns up in the entries of others
    // but brings none of its own.
    static Ref<SceneObject> Named(Ref<SceneObject> object, std::string name, bool reports = true) {
        object->Name = name;
        if (reports) object->Add<Reporter>()->Name = name;
        return object;
    }
    static std::string After(int steps) {
        Steps(steps);
        return TakeJournal();
    }
};

TEST_F(TriggerTest, TellWhoTeleportsIn) {
    const Ref<SceneObject> hole = Named(Trigger({50, 0, 0}, Vec3(4)), "hole");
    const Ref<CharacterCapsule> hero = Walker({0, 0, 0});
    Named(hero->Object(), "hero", false);
    EXPECT_EQ(After(2), "");
    hero->Object()->SetPosition({50, 0, 0});
    // The step that reports the entering also reports a stay, so two steps give one "+" and two
    // "=".
    EXPECT_EQ(After(2), "hole+hero, hole=hero, hole=hero");
    // Placing him while his capsule is off makes it enter anew.
    hero->SetEnabled(false);
    hero->Object()->SetPosition({50.5f, 0, 0});
    hero->SetEnabled(true);
    EXPECT_EQ(After(1), "hole+hero, hole=hero");
    hero->Object()->SetPosition({0, 0, 0});
    // The step that notices the leaving reports no stay, and the one after it is silent.
    EXPECT_EQ(After(2), "hole-hero");
    hole->SetActive(false);
    hero->Object()->SetPosition({50, 0, 0});
    hole->SetActive(true);
    EXPECT_EQ(After(1), "hole+hero, hole=hero") << "an overlap that begins by activation";
    // Switching the trigger off ends the overlap without a "hole-hero"; switching it on again
    // begins a new one.
    hole->SetActive(false);
    EXPECT_EQ(After(1), "");
    hole->SetActive(true);
    EXPECT_EQ(After(1), "hole+hero, hole=hero");
    Physics::IgnorePair(hole->Get<Collider>(), hero);
    EXPECT_EQ(After(1), "") << "ignored from now on";
}

TEST_F(TriggerTest, TellWhatACharacterRanThrough) {
    Named(Trigger({0, 1, 10}, {4, 4, 0.2f}), "gate");
    Named(Trigger({0, 1, 30}, {4, 4, 0.2f}), "jumped");
    const Ref<CharacterCapsule> hero = Walker({0, 0, 0});
    Named(hero->Object(), "hero", false);
    Steps(1);
    // Eight moves of 2.5 carry him from 0 to 20 before the next step, right through the gate at
    // 10. The jump from 20 to 40 then passes the trigger at 30, which must stay silent because
    // nothing moved through it.
    for (int i = 0; i < 8; ++i) hero->Move({0, 0, 2.5f});
    hero->Object()->SetPosition({0, 0, 40});
    EXPECT_EQ(After(1), "gate+hero, gate-hero");
    EXPECT_EQ(After(1), "");
}

TEST_F(TriggerTest, TellATrainOnRails) {
    Named(Trigger({0, 0, 5}, {4, 4, 1}), "switch");
    const Ref<SceneObject> engine = Named(Empty({0, 0, 0}), "train");
    engine->Add<RigidBody>()->IsKinematic = true;
    Named(Block({0, 0, 0}, Vec3(1), engine), "cabin");
    for (int i = 1; i <= 20; ++i) {
        // The train goes 0.4 a step up to z = 8, while the switch covers 4.5 to 5.5. The cabin
        // reaches half a unit each way, so it has left the switch once z is beyond 6.
        engine->Get<RigidBody>()->MoveTo({0, 0, float(i) * 0.4f});
        Steps(1);
    }
    // How many stays there are depends on the speed, so only entering and leaving are compared.
    // The train has no collider of its own but is told as well, since its body carries the cabin.
    std::erase_if(Journal, [](const std::string& entry) { return entry.find('=') != entry.npos; });
    EXPECT_EQ(TakeJournal(), "switch+cabin, cabin+switch, train+switch, switch-cabin, cabin-switch, train-switch");
    EXPECT_EQ(After(3), "") << "two things that stand by themselves are none of its business";
}

TEST_F(TriggerTest, StandingThingsDontTriggerEachOther) {
    Named(Trigger({0, 0, 0}), "trigger");
    // The two overlap fully, but neither has a body or is a character, so nothing is reported.
    Named(Block({0, 0, 0}), "wall");
    EXPECT_EQ(After(2), "");
}

TEST_F(TriggerTest, BearAHandlerThatDestroysIt) {
    struct Mine : Component, TriggerListener {
        void OnTriggerEntered(const Ref<Collider>& other) override {
            Note("boom");
            // After this the handler uses nothing of its own component, just the other object's
            // position.
            DestroyNow(Object());
            Trigger(other->Object()->Position(), Vec3(3))->Add<Reporter>()->Name = "crater";
        }
    };
    Trigger({0, 0, 0}, Vec3(3))->Add<Mine>();
    // The mine reaches to 1.5 on each side and the second crate begins at 0.7, so both crates lie
    // in it without touching each other.
    const Ref<RigidBody> first = Crate({0, 0, 0}), second = Crate({0, 0, 1.2f});
    for (const Ref<RigidBody>& body : {first, second}) body->UsesGravity = false;
    Named(first->Object(), "first", false);
    Named(second->Object(), "second", false);
    EXPECT_EQ(After(1), "boom") << "the second one finds no mine";
    // The crater was made in the middle of a step, so its first messages come with the next one.
    EXPECT_EQ(After(1), "crater+first, crater=first, crater+second, crater=second");
}
