/*
 * Puts a foe's body on the stage of a film and moves it by what the script has noted. The methods
 * for the script only append entries stamped with its current time; Show then works out the whole
 * figure from those lists for each picture. It blends the tables of joints first, writes them to
 * the rig, and then corrects head, hands and loose parts in the world, since these need the bones
 * where the pose has put them. The lists have to be in order of time, because the loops stop at
 * the first entry that lies ahead or let the last one win.
 */
#include "content/staging/Giant.h"

#include "content/foes/Foes.h"
#include "content/staging/Spoken.h"
#include "engine/core/Log.h"
#include "engine/render/MeshRenderer.h"

#include <algorithm>

namespace content::staging {

using engine::Ref, engine::SceneObject;

Giant& Giant::Enters(Screenplay& in, const foes::FoeBody& body, Vec3 place, float facing) {
    // The closure below owns him, so the reference that is returned is good for as long as the
    // script keeps that closure.
    const std::shared_ptr<Giant> giant(new Giant(in, body, place, facing));
    in.Always([giant](float t) { giant->Show(t); });
    return *giant;
}

Giant::Giant(Screenplay& in, const foes::FoeBody& body, Vec3 place, float facing)
    : _in(in), _body(body), _place{place, engine::FromEuler(0, facing, 0)} {
    static const modelling::Surfaces surfaces("giant");
    const Ref<SceneObject> figure = engine::NewObject(body.Design, in.Stage());
    // The body's Design has to be the name of one of the FoeDesigns; the result is used without a
    // test.
    const auto design = std::ranges::find(FoeDesigns(), std::string_view(body.Design), &FoeDesign::Name);
    modelling::Assemble(design->Make(modelling::DetailLevel::Near), surfaces, figure.Raw());
    _rig = modelling::AddRig(*figure, body.Bones);
    figure->SetLocalScale(body.Size);
}

// ---- the script ----

Giant& Giant::Does(const foes::Motion* motion, float fade) {
    return Insert(_deeds, Deed{_in.Now, fade, motion, false}), *this;
}
Giant& Giant::Adds(const foes::Motion& motion) { return Insert(_deeds, Deed{_in.Now, 0, &motion, true}), *this; }
Giant& Giant::Looks(Point where, float takes, float tilt) {
    return Insert(_glances, Glance{_in.Now, takes, tilt, std::move(where)}), *this;
}
Giant& Giant::LooksAhead(float takes) { return Looks(nullptr, takes); }
Giant& Giant::Holds(Side side, Hold what, float takes) {
    return Insert(_hands[size_t(side)], Reach{_in.Now, takes, std::move(what)}), *this;
}
Giant& Giant::Lowers(Side side, float takes) { return Holds(side, nullptr, takes); }
Giant& Giant::Moves(Vec3 to, float facing, float takes) {
    return Insert(_ways, Way{_in.Now, takes, {to, engine::FromEuler(0, facing, 0)}}), *this;
}

void Giant::Says(std::string_view key, const std::string& text, const speech::Speaker& voice, float slower,
                 std::vector<Role::Do> during) {
    constexpr double Harbour = 3, Rings = 2.5;  // a large room is 1; seconds
    std::string words = text;
    std::vector<float> marks;
    // Each "| " is cut out before the next is sought, so the marks are places in the text as it is
    // spoken. "One | more" becomes "One more" with a mark at 4.
    for (size_t mark; (mark = words.find("| ")) != std::string::npos; words.erase(mark, 2))
        marks.push_back(float(mark));
    // The speaker is held by reference and must live for as long as the sound may still have to be
    // made.
    const auto spoken = [&voice, words, slower] { return Say(voice, words).Speed(1 / double(slower)).Boost(160, 5); };
    const auto make = [&](const char* what, Recipe::Maker maker, double louder) {
        Recipe recipe =
            Once(std::string("speech/scene/") + _body.Design + what, Kind::Speech, 1, std::move(maker), louder);
        recipe.Data = words + std::to_string(slower) + voice.Name;
        return Make(recipe);
    };
    const auto line = _in.Spoken(key, words, make("", spoken, 2));
    const float from = _in.Now, length = _in.LengthOf(*line->audioClip);
    if (!_in.IsRehearsal()) _words.push_back({from, Lips(*line->audioClip)});
    _in.During<game::SubtitleTrack>(length, {line});
    _in.Sound(make(
        " far", [spoken] { return synth::Hall(synth::Stereo(spoken()), Harbour, Rings, 2600, 0.09); }, -4));
    for (size_t i = 0; i < std::min(marks.size(), during.size()); ++i) {
        // Time is shared out by letters: a mark at 4 of 8 falls in the middle of the line. Marks
        // without a deed, and deeds without a mark, are passed over.
        _in.Now = from + length * marks[i] / float(words.size());
        during[i]();
    }
    // The deeds may have moved the script's time. It goes on at the end of the line in any case.
    _in.Now = from + length;
}

void Giant::Stays() {
    constexpr float Early = 0.05f, Overlap = 0.12f;  // seconds; the foe is there some pictures later
    // Set back only for this one entry, so that he is taken off the stage before the film ends.
    // Without a parent he outlasts the stage, and is destroyed 0.17 seconds later.
    _in.Now -= Early;
    _in.Leaves([figure = Figure()] {
        figure->SetParent(nullptr);
        engine::Destroy(figure, Early + Overlap);
    });
    _in.Now += Early;
}

Giant& Giant::Closes(std::string_view part, Vec3 from, float takes, float waits) {
    const Ref<SceneObject> object = Part(part);
    // The pose that the part has now, relative to its parent, is the one to which it will fly.
    if (object) _plates.push_back({object, object->LocalPose(), _in.Now, takes, waits, from});
    return *this;
}
Giant& Giant::Shows(std::string_view part, bool isThere) {
    if (const Ref<SceneObject> object = Part(part)) Insert(_present, Presence{_in.Now, object, isThere});
    return *this;
}

Ref<SceneObject> Giant::Part(std::string_view name) const {
    // Depth first, and the first of that name wins. The closure gets itself as an argument, as it
    // can't call itself by name.
    const auto find = [&](const auto& self, SceneObject& in) -> Ref<SceneObject> {
        if (in.Name == name) return &in;
        for (SceneObject* child : in.Children())
            if (const Ref<SceneObject> found = self(self, *child)) return found;
        return {};
    };
    const Ref<SceneObject> found = find(find, *Figure());
    if (!found) engine::Log::Error(_body.Design, " has no part called ", name);
    return found;
}

HumanBone Giant::HeadBone() const { return Bone(HumanBone::Head) ? HumanBone::Head : HumanBone::Chest; }

Point Giant::On(HumanBone bone, Vec3 place) const {
    return [at = Bone(bone), place](float) { return at->ToWorld(place); };
}

// ---- the picture ----

Pose Giant::PlaceAt(float t) const {
    Pose place = _place;
    // Each way starts from wherever those before it have brought him at this moment, so one that
    // begins before the last is over bends the path instead of making him jump.
    for (const Way& way : _ways) {
        if (t <= way.At) break;
        const float share = Eased((t - way.At) / way.Takes);
        place = {Mix(place.Position, way.To.Position, share), engine::Slerp(place.Rotation, way.To.Rotation, share)};
    }
    return place;
}

void Giant::Show(float t) {
    constexpr float OpensMouth = 26;  // degrees
    // All that follows runs on the halted clock. With a fear from 2 to 5, a deed written at 6
    // begins at 9.
    if (_fear) t = (*_fear)(t);
    foes::Puppet puppet(*_body.Limbs);
    _body.Rests(puppet, t - _since);
    float left = 1;  // of what he did before
    // From the newest back: each takes its share of what is left and leaves the rest to older
    // ones. With shares of 0.25 and then 1, the newest counts 0.25 and the one before it 0.75. A
    // deed without a motion takes its share, too, and so lets the resting body through. Added ones
    // take nothing, but are no longer reached once a later deed has faded in fully.
    for (auto deed = _deeds.rbegin(); deed != _deeds.rend() && left > 0; ++deed) {
        if (t <= deed->At) continue;
        const float share = deed->IsAdded ? 1 : Eased((t - deed->At) / std::max(deed->Fade, 0.001f));
        // The tables count in thirtieths of a second.
        if (deed->Motion) deed->Motion->Play(puppet, (t - deed->At) * 30, deed->IsAdded ? 1 : share * left);
        if (!deed->IsAdded) left *= 1 - share;
    }
    // The mouth has 50 entries a second. The max keeps a time before the word from becoming a
    // negative index.
    for (const Word& word : _words)
        if (const auto at = size_t(std::max(0.f, (t - word.At) * 50)); t >= word.At && at < word.Mouth.size())
            puppet.Add("jaw", foes::TurnX, OpensMouth * word.Mouth[at][5]);

    // The order matters: the head and hands are corrected on top of the written pose, and the
    // plates look for their home on the body as it stands now.
    Figure()->SetPose(PlaceAt(t));
    _rig->Write(puppet.Pose());
    Turn(t);
    Reaches(t);
    // Only the part's own renderer is switched, so what hangs below it stays visible.
    for (const Presence& change : _present)
        if (t >= change.At) change.Object->Get<engine::MeshRenderer>()->SetEnabled(change.IsThere);
    for (const Plate& plate : _plates) Fly(plate, t);
}

/// His head follows his eyes as far as a neck goes.
void Giant::Turn(float t) const {
    constexpr float Farthest = 75;  // degrees
    SceneObject& head = *Bone(HeadBone());
    const Quat posed = head.Rotation();
    Quat turn = posed;
    for (const Glance& glance : _glances) {
        if (t <= glance.At) break;
        // A glance at nothing leads back to the pose of the motion.
        Quat to = posed;
        if (glance.Where) {
            // From the height of the eyes, but without their z, so how far they stand out from the
            // bone doesn't count.
            const Vec3 way = glance.Where(t) - head.ToWorld(_body.Eyes * Vec3(1, 1, 0));
            to = engine::LookRotation(way) * engine::FromEuler(0, 0, glance.Tilt);
            // Measured from the posed head and not from the last glance, so several glances can't
            // add up to more than the limit.
            to = engine::RotateTowards(posed, to, Farthest);
        }
        turn = engine::Slerp(turn, to, Eased((t - glance.At) / glance.Takes));
    }
    head.SetRotation(turn);
}

void Giant::Reaches(float t) const {
    engine::BodyGoals goals;
    for (const int side : {0, 1}) {
        const HumanBone bone = side ? HumanBone::LeftHand : HumanBone::RightHand;
        engine::BodyGoals::Limb& limb = side ? goals.LeftHand : goals.RightHand;
        for (const Reach& reach : _hands[size_t(side)]) {
            if (t <= reach.At) break;
            const float share = Eased((t - reach.At) / reach.Takes);
            if (!reach.What) {
                // Letting go only takes weight away and leaves the goal where it was: from 1, a
                // share of 0.25 leaves 0.75.
                limb.Weight *= 1 - share;
                continue;
            }
            const Grip grip = reach.What(t);
            const Quat turn = engine::LookRotation(grip.Fingers, -grip.Palm);
            // The grip says where the palm is to be, but the goal is for the wrist. The offset
            // grows with the body's size.
            const Vec3 wrist = grip.Place - turn * (_body.Palm * _body.Size);
            // A hand without weight has no goal yet to start from. Mixing would draw it in from
            // the origin of the world.
            const bool isFirst = limb.Weight < 0.001f;
            limb.Position = isFirst ? wrist : Mix(limb.Position, wrist, share);
            limb.Rotation = isFirst ? turn : engine::Slerp(limb.Rotation, turn, share);
            limb.Weight = Mix(limb.Weight, 1, share);
        }
        limb.RotationWeight = limb.Weight;
        // The elbow points outwards on its own side and somewhat down.
        limb.Bend = Figure()->Right() * (side ? -1.f : 1.f) - engine::Up * 0.6f;
        if (!Bone(bone))
            limb.Weight = limb.RotationWeight = 0;
        else if (limb.Weight > 0)
            Stretch(side, limb);
    }
    goals.ApplyTo(*_rig);
}

/// Where an arm is too short, its shoulder comes along.
void Giant::Stretch(int side, const engine::BodyGoals::Limb& hand) const {
    const auto at = [&](HumanBone right) { return Bone(side ? engine::MirrorOf(right) : right)->Position(); };
    const Vec3 shoulder = at(HumanBone::RightUpperArm), elbow = at(HumanBone::RightLowerArm);
    const float arm = engine::Distance(shoulder, elbow) + engine::Distance(elbow, at(HumanBone::RightHand));
    // An arm of 2 metres counts as 1.94, which leaves the elbow slightly bent. For a hand 3 metres
    // away 1.06 are missing, and at half weight the shoulder moves 0.53. This has to come before
    // the goals are applied, since they start from the shoulder.
    const float missing = engine::Distance(shoulder, hand.Position) - 0.97f * arm;
    if (missing <= 0) return;
    SceneObject& upper = *Bone(side ? HumanBone::LeftUpperArm : HumanBone::RightUpperArm);
    upper.SetPosition(shoulder + engine::Normalised(hand.Position - shoulder) * (missing * hand.Weight));
}

/// It rises, hangs there for a moment, and strikes home.
void Giant::Fly(const Plate& plate, float t) const {
    // The flight is counted back from the landing: with Takes 1 and Waits 0.6 it strikes for the
    // last 0.4 seconds. The lower limit keeps the division below from being one by zero.
    const float since = t - (plate.Lands - plate.Takes), strikes = std::max(plate.Takes - plate.Waits, 0.01f);
    plate.Object->SetActive(since > 0);
    plate.Object->SetLocalPose(plate.Rest);
    // Once landed it keeps its local pose and so moves with the body.
    if (since <= 0 || t >= plate.Lands) return;
    const SceneObject& body = *plate.Object->Parent();
    // Found anew for each picture, so it still meets a body that moves meanwhile.
    const Pose home{body.ToWorld(plate.Rest.Position), body.Rotation() * plate.Rest.Rotation};
    const Vec3 out = engine::Normalised(plate.From - home.Position + engine::Up * 8.f);
    // 45 percent of the way along, but 90 percent of the height: from 0 to a home at 10 that is
    // 4.5 + 4.5 = 9. Then come 6 metres away from the body and upwards.
    const Vec3 waits =
        Mix(plate.From, home.Position, 0.45f) + engine::Up * (0.45f * (home.Position.y - plate.From.y)) + out * 6.f;
    const float rises = Eased(since / plate.Waits), flies = engine::Clamp01((since - plate.Waits) / strikes);
    // The cube makes it strike late: after half the time it has covered an eighth of the way.
    const Vec3 place = Mix(Mix(plate.From, waits, rises), home.Position, flies * flies * flies);
    const Quat tumbled = engine::FromEuler(70 * (1 - rises) + 25, 130 * (1 - rises) + 20, 40) * home.Rotation;
    plate.Object->SetPose({place, engine::Slerp(tumbled, home.Rotation, flies)});
}

}  // namespace content::staging
