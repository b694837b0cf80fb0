// The suits as the game knows them: what they cost, how one gets them, and how they are put on.
#include "content/hero/Hero.h"
#include "content/hero/HeroLooks.h"
#include "content/interface/Icons.h"
#include "content/people/Faces.h"
#include "content/texts/Texts.h"
#include "engine/core/Text.h"
#include "game/cinematics/face/MouthSync.h"
#include "game/hero/body/Vyrn_SFX.h"
#include "game/hero/suits/SuitEquip.h"
#include "game/session/message/MessageBoxData.h"

#include <cassert>
#include <stdexcept>

namespace content {

using engine::Ref, engine::SceneObject;

namespace {

/// By their order in `Suits()`.
struct Offer {
    // Asset name that SuitCalled compares with, and the stem of the text keys: "orbit" leads to
    // "suit/orbit" and "suit/orbit/about".
    const char* Key;
    int Credits;
    // Decides the two unlock flags in MakeSuits: Owned sets UnlockByDefault, Reward sets
    // CustomUnlock, and ForSale leaves both false, so that Credits is the price.
    enum : uint8_t { Owned, ForSale, Reward } Is;
    bool CanBeTried = false;
    const char* How = "";  ///< Names the words that tell how to get a reward.
};
// clang-format off
constexpr Offer Offers[] = {
    {"first-flight", 0, Offer::Owned},           {"daybreak", 1500, Offer::ForSale, true},
    {"night-watch", 2000, Offer::ForSale, true}, {"harbour", 2500, Offer::ForSale, true},
    {"stone-head", 0, Offer::Reward, false, "suit/stone-head/how"},
    {"orbit", 0, Offer::Reward, false, "suit/orbit/how"},
};
// clang-format on

/// At night a thin light keeps him apart from the street.
const std::shared_ptr<engine::Material>& SuitMaterial() {
    // Built at the first call and then shared by the faces and bodies of the suits, so a property
    // set on it later changes all of them at once.
    static const std::shared_ptr<engine::Material> material = [] {
        const auto made = engine::Material::Create("People");
        made->Set("RimLight", 1);
        return made;
    }();
    return material;
}

// Dresses a whole figure with Embody and puts a SuitTemplate on the same object, which refers to
// the figure's renderers. The face is kept apart from Parts because the expressions work on it.
Ref<game::SuitTemplate> MakeTemplate(const Suit& suit) {
    const Ref<SceneObject> object = engine::NewTemplate(engine::Concat("suit ", suit.Name));
    const Person person = Embody(object, HeroLook(suit));
    const auto made = object->Add<game::SuitTemplate>();
    made->Face = person.Face;
    made->Parts = {person.Body};
    made->Cape = person.Cape;
    // The cape is not in this list and keeps whatever material Embody left on it.
    for (const Ref<engine::SkinnedMeshRenderer>& part : {person.Face, person.Body}) part->Materials = {SuitMaterial()};

    made->Mediator = AddMediator(*person.Face->Object(), person.Face);
    made->TeethGrinKey = int(FaceShape::Grin);
    made->CheekBlowKey = int(FaceShape::Cheeks);
    made->EyeBlinkKey = int(FaceShape::Blink);
    made->AngerFaceKey = int(FaceShape::Anger);
    made->VisemeA = int(FaceShape::A);
    made->VisemeE = int(FaceShape::E);
    made->VisemeI = int(FaceShape::I);
    made->VisemeO = int(FaceShape::O);
    made->VisemeU = int(FaceShape::U);
    return made;
}

}  // namespace

std::vector<std::shared_ptr<game::SuitData>> MakeSuits() {
    // Offers and Suits() are joined by index alone. A new suit needs the same place in both, or a
    // key and price go with the wrong cut; this check sees a different length, not a different
    // order.
    assert(std::size(Offers) == Suits().size());
    std::vector<std::shared_ptr<game::SuitData>> all;
    for (size_t i = 0; i < std::size(Offers); ++i) {
        const Offer& offer = Offers[i];
        const auto& suit = all.emplace_back(std::make_shared<game::SuitData>());
        // SuitData has a Name of its own for the shown words, so the key goes explicitly to the
        // one of the base class.
        suit->DataAsset::Name = offer.Key;
        suit->Name = Say(engine::Concat("suit/", offer.Key));
        suit->Description = Say(engine::Concat("suit/", offer.Key, "/about"));
        suit->Icon = Icons::Get("suit");
        suit->Template = MakeTemplate(Suits()[i]);
        suit->UnlockByDefault = offer.Is == Offer::Owned;
        suit->CustomUnlock = offer.Is == Offer::Reward;
        if (suit->CustomUnlock) {
            suit->UnlockMessage = std::make_shared<game::MessageBoxData>();
            suit->UnlockMessage->Title = Say("suit/reward");
            suit->UnlockMessage->Content = Say(offer.How);
            suit->UnlockMessage->OnlyOkayButton = true;
        }
        suit->Credits = offer.Credits;
        suit->TryUsingAds = offer.CanBeTried;
    }
    return all;
}

// Goes by the key, such as "night-watch", not by the shown name. An unknown key throws, so a
// caller need not test for null.
std::shared_ptr<game::SuitData> SuitCalled(std::string_view name) {
    for (const std::shared_ptr<game::SuitData>& suit : game::SuitEquip::AllSuits())
        if (suit->DataAsset::Name == name) return suit;
    throw std::invalid_argument(engine::Concat("there is no suit ", name));
}

void AddHeroSuits(const Ref<SceneObject>& hero, const Person& body) {
    const auto lips = body.Object->GetOrAdd<game::MouthSync>();
    // Without a Vyrn_SFX on the hero the source stays as it was, so that component has to be there
    // before this call.
    if (const auto sounds = hero->Get<game::Vyrn_SFX>()) lips->source = sounds->Vocal;
    lips->advancedMode = true;
    lips->sensitivity = 7;  // his lines are loud: with more the mouth never shuts between words
    lips->head = body.Animator->Bone(engine::HumanBone::Head);

    const auto suits = hero->Add<game::SuitEquip>();
    suits->AnimatedBody = body.Animator;
    suits->MouthSync = lips;
    suits->PartsRoot = body.Object;
    suits->DefaultBody = body.Body;
    if (body.Cape) body.Cape->Object()->SetActive(false);  // each suit brings its own, or none
}

}  // namespace content
