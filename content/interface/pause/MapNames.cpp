// What places are called, on the map, and what its signs mean.
#include "content/city/Spots.h"
#include "content/interface/KeyHint.h"
#include "content/interface/pause/PauseMenu.h"
#include "content/texts/Texts.h"
#include "engine/core/Text.h"
#include "engine/render/Camera.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "game/foundation/Controls.h"
#include "game/hud/MinimapRenderer.h"
#include "game/language/LocalizedGlyvex.h"
#include "game/session/GameLoadManager.h"

namespace content {

using namespace engine;

namespace {

/// A text, and where in the city it belongs.
struct PlaceName {
    const char *Text, *Spot;
};
// The order counts: PutMapNames fills Places in it, and OnLateFrame pairs Places[i] with
// Names[i].Spot. The text is a key below "map/", so "sundial" is read from "map/sundial".
constexpr PlaceName Names[] = {
    {"sundial", "at sundial"},       {"park", "above park"},      {"hospital", "on hospital"},
    {"graveyard", "at graveyard"},   {"heads", "at heads"},       {"pier", "at carousel"},
    {"harbour", "at harbour"},       {"bridge", "beside bridge"}, {"airport", "at runway"},
    {"laboratory", "at laboratory"}, {"statue", "at statue"},     {"lighthouse", "before lighthouse"},
};

// Icon names both the picture and the row. Signs with OnlyInFreeFlight are also handed to
// NamesOnMap, which shows and hides them; the others stay as they are built.
constexpr struct {
    const char *Text, *Icon;
    Color Ink;
    bool OnlyInFreeFlight;
} Signs[] = {{"race", "flag", Gold, true}, {"bats", "bat", Gold, true}, {"aid", "cross", Glove, false}};

/// Keeps each name over its place, wherever the map is moved.
class NamesOnMap : public Component {
public:
    Ref<RawImage> Map;
    std::vector<Ref<RectTransform>> Places;  ///< In the order of the names.
    std::vector<Ref<SceneObject>> OnlyInFreeFlight;
    Ref<SceneObject> Mark, NoSignal;  ///< One of the two: without a signal the map can't be moved or marked.

private:
    void OnLateFrame() override {
        const Ref<game::MinimapRenderer> map = game::MinimapRenderer::Instance();
        Object()->Get<CanvasGroup>()->Alpha = Map->Color.a;  // it hides while he sets the hour
        for (const Ref<SceneObject>& sign : OnlyInFreeFlight)
            sign->SetActive(game::GameLoadManager::Instance()->FreeMode);
        // Without a map or its camera the names and the two signs keep their last state; the
        // fading and the free flight signs above need neither.
        if (!map || !map->_minimapCamera) return;
        Mark->SetActive(map->Interactable);
        NoSignal->SetActive(!map->Interactable);
        const Vec2 size = Object()->Get<RectTransform>()->Size();
        for (size_t i = 0; i < Places.size(); ++i) {
            // The height is dropped: a spot at (12, 30, -5) is sought at (12, 0, -5), so a name on
            // a roof stands over the same point of the plan as one in the street.
            const Vec3 ground = SpotCalled(Names[i].Spot).Feet * Vec3(1, 0, 1);
            const Vec3 seen = map->_minimapCamera->WorldToViewport(ground);
            // A viewport runs from 0 to 1 both ways, and z is the distance before the camera.
            // Without the test of z, a point behind the camera could land in the picture too.
            const bool isInPicture = seen.z > 0 && seen.x > 0 && seen.x < 1 && seen.y > 0 && seen.y < 1;
            Places[i]->Object()->SetActive(isInPicture);
            // Places hang from the lower left corner, so the share of the layer's size is the
            // position itself: (0.25, 0.5) in 1600 by 900 gives (400, 450).
            if (isInPicture) Places[i]->SetAnchoredPosition(Vec2(seen) * size);
        }
    }
};

void PutSigns(const Panel& page, NamesOnMap& names) {
    constexpr float Height = 44;
    const Panel list = page.Column("Signs", {TR, 64, 150, 340, Fit}, {.Spacing = 8, .Stretches = true});
    const auto put = [&](const char* icon, Color ink, const char* text) {
        const Panel row = list.Row(icon, {R, 0, 0, Fit, Height}, {.Padding = {18, 18}, .Spacing = 14});
        row.Add<Plate>()->Color = Glass;
        row.Icon("Icon", {C, 0, 0, 28, 28}, icon, ink);
        row.Text("Words", {C, 0, 0, Fit, Height}, Say(Concat("map/", text)), type::Small);
        return row;
    };
    for (const auto& sign : Signs) {
        const Panel row = put(sign.Icon, sign.Ink, sign.Text);
        if (sign.OnlyInFreeFlight) names.OnlyInFreeFlight.push_back(row.Object());
    }
    const Panel mark = put("pin", Gold, "mark");
    KeyHint::Put(mark, {C, 0, 0, Fit, Height}, game::Controls::Attack);  // a click, or its button
    names.Mark = mark.Object();
    const Panel noSignal = list.Row("No signal", {R, 0, 0, Fit, 64}, {.Padding = {18, 18}});
    noSignal.Add<Plate>()->Color = Glass;
    noSignal.Icon("Icon", {C, 0, 0, 48, 48}, "nosignal", Glove);
    names.NoSignal = noSignal.Object();
}

}  // namespace

void PutMapNames(const Panel& page, const Ref<RawImage>& map) {
    constexpr float Height = 34, Above = 26;  // canvas units
    const Panel layer = page.Group("Names", {});
    // The layer covers the map, and pulls and clicks must go through it. OnLateFrame also needs
    // this group for its alpha.
    layer.Add<CanvasGroup>()->BlocksPointers = false;
    const Ref<NamesOnMap> names = layer.Add<NamesOnMap>();
    names->Map = map;
    for (const PlaceName& name : Names) {
        // A point without size, which is what NamesOnMap moves. The plate hangs from it: its
        // middle is 26 above and it is 34 high, so 9 units stay free between the point and the
        // plate.
        const Panel place = layer.Group(name.Text, {BL, 0, 0, 0, 0});
        const Panel plate = place.Row("Plate", {C, 0, -Above, Fit, Height}, {.Padding = {14, 14}});
        plate.Add<Plate>()->Color = Ink.WithAlpha(0.7f);
        plate.Text("Name", {C, 0, 0, Fit, Height}, Say(Concat("map/", name.Text)), type::Small);
        names->Places.push_back(place.Rect());
    }
    PutSigns(layer, *names);
}

}  // namespace content
