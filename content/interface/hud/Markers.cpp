/*
 * Makes the signs that stand for places and people, on the screen and on the map, and fastens them
 * to objects. The Make functions build templates, which three categories near the end offer under
 * names. Markers refer to a template by category, name and index, so these strings and orders must
 * agree throughout. MarkerInReach and MarkerWith give the settings for the screen, MarkOnMap sets
 * up the map, and the Put functions apply them to objects of the world.
 */
#include "content/interface/hud/Markers.h"

#include "content/Offered.h"
#include "content/interface/Icons.h"
#include "content/interface/KeyHint.h"
#include "content/interface/Panel.h"
#include "content/interface/Screens.h"
#include "engine/render/MeshRenderer.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Painter.h"
#include "game/foundation/Controls.h"
#include "game/foundation/tables/Layers.h"
#include "game/hero/VyrnController.h"
#include "game/hud/MapMarker.h"
#include "game/hud/ScreenMarker.h"
#include "game/session/GameManager.h"

namespace content {

using namespace engine;

// ---- on the screen ----

namespace {

/// The icon on a plate of the marker's colour, with a dark rim: in ink, or light on a dark plate. It fills up from
/// below. A marker that becomes a button gets a second one on the first: the plate stays, the icon is the button's.
class SignOnPlate : public Image {
    void Paint(Painter& painter, Vec2 size) override {
        // Two of these may be nested: the outer one has a child and paints just the plate, the
        // inner one has a holder and paints just the icon. A lone one does both.
        const SceneObject* const holder = Object()->Parent();
        if (!holder || !holder->Get<SignOnPlate>()) PaintPlate(painter, size);
        if (Object()->Children().empty()) PaintIcon(painter, size);
    }
    void PaintPlate(Painter& painter, Vec2 size) {
        static const auto& plate = Painter::MaterialOf("Plate");
        // The middle sinks as the height shrinks, so the lower edge stays put: with a height of 48
        // and a share of 0.25 the plate is 12 high with its middle at -18, from -24 to -12.
        const float share = Fill == Filling::Whole ? 1 : Clamp01(FillAmount), low = (share - 1) * size.y / 2;
        const auto add = [&](Vec2 middle, Vec2 area, const engine::Color& color) {
            painter.Add(plate, {.Center = middle,
                                .Size = area,
                                .Room = {1 + area.y * Slope, 1},
                                .A = {Slope, 0, 0, 0},
                                .B = Vec4(1),
                                .First = color});
        };
        // The rim adds 4 at each side and 3 above and below, and is there only round a full plate.
        if (share == 1) add(Vec2(0), size + Vec2(8, 6), Glass);
        // The sideways shift by Slope keeps a partly filled plate within the slant of the whole.
        add({low * Slope, low}, {size.x, size.y * share}, Color * Tint);
    }
    void PaintIcon(Painter& painter, Vec2 size) {
        // Has to be read before Color is exchanged. Blood counts as dark, since its channels add
        // up to less than 1, so its skull is light.
        const bool isDark = Color.r + Color.g + Color.b < 1;
        const engine::Color color = std::exchange(Color, isDark ? Glove : Ink.WithAlpha(Color.a));
        constexpr float Icon = 0.75f;  // of the plate
        // The icon covers the plate from 0.125 to 0.875 of its height, so its fill is stretched to
        // end at the same line. At 0.25 a plate of 48 is filled 12 high, which is 6 into an icon
        // of 36: (0.25 - 0.125) / 0.75 = 0.17.
        const float amount = std::exchange(FillAmount, Clamp01((FillAmount - (1 - Icon) / 2) / Icon));
        Image::Paint(painter, size * Icon);
        // Image::Paint works with the members, so they are lent to it and put back; otherwise the
        // next painting would start from the icon's values.
        Color = color;
        FillAmount = amount;
    }
};

/// Points down to the place as long as that is in sight.
class PointBelow : public Component {
public:
    Ref<SceneObject> Point, Arrow;

private:
    void OnLateFrame() override { Point->SetActive(!Arrow->IsSwitchedOn()); }
};

Ref<SceneObject> MakeMarker(const char* name) {
    const Panel root(NewTemplate(name));
    root.Add<RectTransform>()->SetPlace(Spot{C, 0, 0, 60, 60}.ToPlace());
    root.Add<CanvasGroup>();
    root.Group("Icon", {C, 0, 0, 48, 48}).Add<SignOnPlate>();
    // The group has no size and the picture sits 34 above its middle, so turning the group swings
    // the arrow round the icon.
    const Panel arrow = root.Group("Arrow", {C, 0, 0, 0, 0});
    arrow.Icon("Arrow", {C, 0, -34, 20, 20}, "arrow", Gold, 3);
    const Ref<Ring> ring = root.Ring("Ring", {C, 0, 0, 0, 0}, 6, Gold);
    ring->Object()->SetActive(false);
    const auto point = root.Add<PointBelow>();
    point->Point = root.Icon("Point", {C, 0, 38, 22, 22}, "down", Gold, 2.6f)->Object();
    point->Arrow = arrow.Object();
    return root.Object();
}

Ref<SceneObject> MakeMarkerOfPlace() {
    const Ref<SceneObject> marker = MakeMarker("Marker");
    const Ref<Plate> plate = Panel(marker).Plate("Distance", {C, 0, -46, 86, 32}, Glass);
    // On the marker, not on the plate, which starts switched off.
    const auto distance = marker->Add<game::MarkerDistance>();
    distance->Plate = plate->Object()->Get<RectTransform>();
    distance->Metres = Panel(Ref<SceneObject>(plate->Object()))
                           .Text("Metres", {C, 0, 0, All, All}, "", type::Small, {.Align = TextAlign::Center});
    plate->Object()->SetActive(false);
    return marker;
}

constexpr engine::Color Blood = engine::Color::Hex(0xB4101E);

/// In the order of `Deed`.
const struct {
    // A row's place is the number of its deed and also the index of its template from
    // MakeAllInReach. A new deed needs its row at the same place; two with the same key still get
    // a template each.
    const char *Icon, *Key;
    engine::Color Plate;
} Deeds[] = {{"lift", game::Controls::Lift, Ink.WithAlpha(0.86f)},
             {"hand", game::Controls::Interaction, Gold},
             {"skull", game::Controls::Attack, Blood},
             {"fist", game::Controls::Attack, Gold}};

/// Large enough for them, and then it leaves room for the sign below.
class GrowsForFingers : public Component {
    void OnLateFrame() override {
        constexpr float Larger = 1.9f;
        const float scale = Input::ByTouch() ? Larger : 1;
        if (Object()->LocalScale().x != scale) Object()->SetLocalScale(scale);
    }
};

/// With the key beside it. The list of keys may not hide it, nor may it hide what a message says.
Ref<SceneObject> MakeInReach(std::string_view key) {
    const Ref<SceneObject> marker = MakeMarker("In reach");
    if (key == game::Controls::Interaction) {
        // With the pivot a fifth from below, it grows mostly upward: at 1.9 the 60 units reach
        // 22.8 below the pivot instead of 12, and 91.2 above instead of 48.
        marker->Get<RectTransform>()->SetPivot({0.5f, 0.2f});
        marker->Add<GrowsForFingers>();
    }
    marker->Add<Canvas>()->Order = int(Order::InReach);
    KeyHint::Put(Panel(marker), {L, 66, 0, Fit, 40}, Name(key));
    return marker;
}

}  // namespace

/// A chosen place has led him there once he arrives.
class LeadsThere : public Component {
    void OnFrame() override {
        constexpr float Near = 12;  // metres
        const Ref<game::MapMarker> marker = Object()->Get<game::MapMarker>();
        if (!marker->isSelected) return;
        // Reached for a chosen place only, and then needs a GameManager with a hero in it. Height
        // counts in the distance too.
        const Vec3 hero = game::GameManager::Instance()->VyrnController->Object()->Position();
        if (Distance(hero, Object()->Position()) < Near) marker->Highlight(false);
    }
};

std::shared_ptr<game::ScreenMarkerSettings> MarkerInReach(Deed deed) {
    const auto& [icon, key, plate] = Deeds[size_t(deed)];
    const auto settings = std::make_shared<game::ScreenMarkerSettings>();
    settings->Marker2D = {"markers", "in reach", int(deed)};
    settings->Marker = Icons::Get(icon);
    settings->MarkerColor = plate;
    return settings;
}

std::shared_ptr<game::ScreenMarkerSettings> MarkerWith(std::string_view icon, const Color& color) {
    // New settings for each call, so MakeTakesAim and MakeCallsPolice can change theirs without
    // touching other markers.
    const auto settings = std::make_shared<game::ScreenMarkerSettings>();
    settings->Marker2D = {"markers", "on screen", 0};
    settings->Marker = Icons::Get(icon);
    settings->MarkerColor = settings->AeroColor = color;
    settings->ClampOffScreen = true;
    settings->Blinkable = true;
    return settings;
}

// ---- on the map ----

namespace {

/// Lies flat, its upper edge to the north and its middle so far north of the place. Signs are two units wide.
std::shared_ptr<Mesh> Square(float lift) {
    // With lift 0 it reaches from -1 to 1 about the place; with 0.875 from -0.125 to 1.875, so it
    // lies almost wholly north of it.
    return Mesh::Create({.Positions = {{-1, 0, lift - 1}, {-1, 0, lift + 1}, {1, 0, lift + 1}, {1, 0, lift - 1}},
                         .Uvs = {{0, 0}, {0, 1}, {1, 1}, {1, 0}},
                         .Corners = {0, 1, 2, 0, 2, 3}},
                        "sign on the map");
}

Ref<SceneObject> MakeSign(const std::string& name, const std::shared_ptr<Material>& material) {
    const Ref<SceneObject> sign = NewTemplate(name);
    sign->SetLayer(game::Layers::OnMap);
    const Ref<MeshRenderer> renderer = sign->Add<MeshRenderer>();
    // Made once and shared by all signs, which differ in their material. The pin alone takes the
    // lifted one.
    static const auto flat = Square(0), onItsTip = Square(0.875f);
    renderer->Mesh = name == "pin" ? onItsTip : flat;
    renderer->Materials = {material};
    renderer->CastShadows = Shadows::Off;
    return sign;
}

std::vector<game::PrefabHolder::Container> MakeSigns() {
    std::vector<game::PrefabHolder::Container> signs{{"ring", {MakeSign("ring", Material::Create("MapRing"))}}};
    // Each icon gets a sign under its own name, so MarkOnMap can take any name that Icons lists.
    // Each needs a material of its own, since picture and part are set on it.
    for (const std::string& name : Icons::Names()) {
        const Sprite& icon = *Icons::Get(name);
        const std::shared_ptr<Material> material = Material::Create("MapSign");
        material->Set("Picture", icon.Texture);
        material->Set("Part", Vec4(icon.Part.Min, icon.Part.Size()));
        material->Set("Spread", icon.Outline);
        if (name == "arrow") material->SetQueue(material->Queue() + 1);  // nothing hides the hero himself
        signs.push_back({name, {MakeSign(name, material)}});
    }
    return signs;
}

// Sets no target, as the templates have no place yet; PutOnMap and the two like it set one
// afterwards.
Ref<game::MapMarker> MarkOnMap(const Ref<SceneObject>& object, std::string_view icon, const Color& color) {
    const auto marker = object->Add<game::MapMarker>();
    marker->UseMarker3D = marker->MinimapRotation = true;
    marker->Marker3D = {"signs on the map", std::string(icon), 0};
    marker->MarkerColor = color;
    marker->ScaleClamp = {0.1f, 1000};
    return marker;
}

Ref<SceneObject> MakePlayer() {
    const Ref<SceneObject> player = NewTemplate("Player on the map");
    MarkOnMap(player, "arrow", Magenta)->YRotation = true;
    return player;
}

Ref<SceneObject> MakeWaypoint() {
    const Ref<SceneObject> waypoint = NewTemplate("Waypoint");
    MarkOnMap(waypoint, "pin", Gold)->Selectable = true;
    waypoint->Add<game::ScreenMarker>()->Settings = MarkerWith("pin");
    return waypoint;
}

/// One sees him, or where to look for him.
Ref<SceneObject> MakeTakesAim() {
    const Ref<SceneObject> sign = NewTemplate("takes aim");
    const auto settings = MarkerWith("target", Magenta);
    // Together with ClampOffScreen from MarkerWith this leaves the sign for when he is out of
    // sight, at the edge of the screen.
    settings->DisableOnScreen = true;
    sign->Add<game::ScreenMarker>()->Settings = settings;
    return sign;
}

std::vector<Ref<SceneObject>> MakeAllInReach() {
    std::vector<Ref<SceneObject>> markers;
    for (const auto& deed : Deeds) markers.push_back(MakeInReach(deed.Key));
    return markers;
}

/// Nothing hides it, not even the list of keys.
Ref<SceneObject> MakeUrgent() {
    const Ref<SceneObject> marker = MakeMarkerOfPlace();
    marker->Add<Canvas>()->Order = int(Order::Messages);
    return marker;
}

std::vector<game::PrefabHolder::Container> MakeMarkers() {
    return {{"on screen", {MakeMarkerOfPlace()}}, {"urgent", {MakeUrgent()}}, {"in reach", MakeAllInReach()},
            {"takes aim", {MakeTakesAim()}},      {"player", {MakePlayer()}}, {"waypoint", {MakeWaypoint()}}};
}

/// Over somebody: what he is to the hero.
Ref<SceneObject> MakeSignOver(const char* name, std::string_view icon, const Color& color) {
    const Ref<SceneObject> sign = NewTemplate(name);
    MarkOnMap(sign, icon, color);
    sign->Add<game::ScreenMarker>()->Settings = MarkerWith(icon, color);
    return sign;
}

/// He has eight seconds to do something about it.
Ref<SceneObject> MakeCallsPolice() {
    const Ref<SceneObject> sign = MakeSignOver("calls the police", "phone", Magenta);
    // Only the template changes, to the one drawn in the order of messages; icon and colour stay
    // as MakeSignOver set them.
    sign->Get<game::ScreenMarker>()->Settings->Marker2D = {"markers", "urgent", 0};
    return sign;
}

// Five variants under one name, told apart by index: 0 is the enemy, 4 the one who calls the
// police. Putting a new one before the end would shift the others.
std::vector<game::PrefabHolder::Container> MakeSignsOver() {
    return {
        {"marker",
         {MakeSignOver("enemy", "skull", Magenta), MakeSignOver("in need", "help", Gold),
          MakeSignOver("to be carried", "hand", Gold), MakeSignOver("in the water", "swim", Gold), MakeCallsPolice()}}};
}

// These get the functions, not finished templates. The names are the first part of the references
// in the markers, so both have to change together.
const Category<game::PrefabHolder> Signs{"signs on the map", MakeSigns}, Markers{"markers", MakeMarkers},
    SignsOver{"marker", MakeSignsOver};

}  // namespace

void PutOnMap(const Ref<SceneObject>& object, std::string_view icon, const Color& color) {
    MarkOnMap(object, icon, color)->SetTarget(object, Vec3(0));
}

void PutCallOnMap(const Ref<SceneObject>& object, std::string_view icon, const Color& color) {
    const Ref<game::MapMarker> marker = MarkOnMap(object, icon, color);
    marker->SetTarget(object, Vec3(0));
    marker->UseBlinker = true;
    marker->Blinker = {"signs on the map", "ring", 0};
    marker->BlinkerExpansion = 140;
    marker->BlinkerSpeed = 0.6f;
}

void PutPlaceOnMap(const Ref<SceneObject>& object, std::string_view icon, const Color& color) {
    const Ref<game::MapMarker> marker = MarkOnMap(object, icon, color);
    marker->SetTarget(object, Vec3(0));
    marker->Selectable = true;
    marker->SelectedColor = Magenta;
    const auto onScreen = object->Add<game::ScreenMarker>();
    onScreen->Settings = MarkerWith(icon, color);
    onScreen->Visible = false;
    onScreen->SetTarget(object, Up * 2.f);
    // Takes the MapMarker from this same object, so it needs the one added above.
    object->Add<LeadsThere>();
}

}  // namespace content
