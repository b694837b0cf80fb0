// What a camera shows, seen in single pixels.
#include "Studio.h"
#include "engine/render/ImageEffect.h"
#include "engine/render/InstancedBatch.h"
#include "engine/render/Occluders.h"
#include "engine/render/Quality.h"
#include "engine/render/ReflectionProbe.h"
#include "engine/render/SkinnedMeshRenderer.h"
#include "engine/render/frame/ShadowMaps.h"
#include "engine/render/gpu/Gl.h"
#include "engine/render/particles/ParticleSystem.h"

#include <unistd.h>

namespace engine {
namespace {

TEST_F(Studio, NearThingsHideFarOnes) {
    Card({0, 0, 5}, Red);
    const auto far = Card({0, 0, 9000}, Blue);  // as far as hills, where a common depth buffer mixes things up
    far->Object()->SetLocalScale(9000);
    far->IsEndless = true;
    // Only 3 behind the blue one at 9000, a difference of one in three thousand, which the depth
    // buffer must still tell apart.
    const auto farther = Card({0, 0, 9003}, Green);
    farther->Object()->SetLocalScale(9000);
    farther->IsEndless = true;
    ExpectColor(Look(), Red);
    // Near the left border, beside the red card, where only the two far ones lie.
    ExpectColor(Look({0.05f, 0.5f}), Blue);
}

TEST_F(Studio, ShowsWhatItsLayersAndItsFarEndAllow) {
    const auto card = Card({0, 0, 5}, Red);
    card->Object()->SetLayer(3);
    // All layers but the card's own. Being left out must also show in WasSeen.
    Camera->Layers = ~(1u << 3);
    ExpectColor(Look(), Black);
    EXPECT_FALSE(card->WasSeen());
    Camera->Layers = 1u << 3;
    ExpectColor(Look(), Red);
    EXPECT_TRUE(card->WasSeen());
    // The card at 5 is now beyond the far end, until IsEndless frees it from that limit.
    Camera->Far = 4;
    ExpectColor(Look(), Black);
    card->IsEndless = true;
    ExpectColor(Look(), Red);
}

TEST_F(Studio, DrawsTransparentThingsFromFarToNear) {
    const auto near = Card({0, 0, 4}, Red.WithAlpha(0.5f), "Glass"),
               far = Card({0, 0, 6}, Blue.WithAlpha(0.5f), "Glass");
    // Blue comes first and leaves 0.5 on black; red then covers half of it, which makes 0.5 red
    // and 0.25 blue.
    ExpectColor(Look(), {0.5f, 0, 0.25f});
    // Now red is behind blue at 6, so the order and with it the two numbers change places.
    near->Object()->SetPosition({0, 0, 8});
    ExpectColor(Look(), {0.25f, 0, 0.5f});
    // The queue goes before the distance: blue is drawn first though it is nearer, and red ends on
    // top again.
    far->Materials[0]->SetQueue(Material::Transparent - 1);  // whatever its distance
    ExpectColor(Look(), {0.5f, 0, 0.25f});
}

TEST_F(Studio, CullsBackFacesButNotOfMirroredThings) {
    const auto card = Card({0, 0, 5}, Red);
    // The card now turns its back to the camera.
    card->Object()->SetRotation(AngleAxis(180, Up));
    ExpectColor(Look(), Black);
    card->Materials[0]->TwoSided = true;
    ExpectColor(Look(), Red);
    card->Materials[0]->TwoSided = false;
    card->Object()->SetRotation(NoRotation);
    // A negative scale turns the order of the corners round on the screen. Culling has to reckon
    // with that, or the front would vanish.
    card->Object()->SetLocalScale({-1, 1, 1});
    ExpectColor(Look(), Red);
}

TEST_F(Studio, FindsValuesInTheBlockThenTheMaterialThenEverywhere) {
    static const PropertyId tint("Tint");
    const auto card = Card({0, 0, 5}, White);
    // As long as the material has a value of its own, neither the global one nor the shader's can
    // show.
    card->Materials[0]->Remove(tint);
    ExpectColor(Look(), White);  // the shader's own
    Shader::Globals().Set(tint, Blue);
    ExpectColor(Look(), Blue);
    card->Materials[0]->Set(tint, Green);
    ExpectColor(Look(), Green);
    PropertyBlock block;
    block.Set(tint, Red);
    card->SetBlock(block);
    block.Set(tint, Blue);  // the renderer has a copy
    ExpectColor(Look(), Red);
    EXPECT_EQ(card->Block().GetColor(tint), Red);
    EXPECT_EQ(card->Materials[0]->GetColor(tint), Green);
    // Without the block the material's green is back, so the block has never written into the
    // material.
    card->ClearBlock();
    ExpectColor(Look(), Green);
    // The globals outlive this test and would tint whatever is drawn after it.
    Shader::Globals().Remove(tint);
}

TEST_F(Studio, GivesEachInstanceItsOwnValue) {
    // It stands behind the camera and so stays out of the picture.
    const auto card = Card({0, 0, -5}, White);  // for its mesh
    InstancedBatch batch(card->Mesh, Material::Create("Thing"));
    Shader::Globals().Set("GroundMap", Texture::White());
    Shader::Globals().Set("LampLight", Black);  // else the street lamps of whoever played before shine on it
    MeshData data = card->Mesh->Data();
    data.Colors.assign(4, White.WithAlpha(0.5f));  // wears what each instance has
    batch.Mesh = Mesh::Create(std::move(data));
    const Mat4 places[] = {ToMatrix({{-1, 0, 5}, NoRotation}), ToMatrix({{1, 0, 5}, NoRotation}),
                           ToMatrix({{900, 0, 5}, NoRotation})};
    // The third colour belongs to the place at x = 900, far outside the view. Leaving that
    // instance out must not shift the colours of the others.
    const Color colors[] = {Red, Blue, Green};
    batch.SetPlaces(places);
    batch.SetValues("Wall", std::span<const Color>(colors));
    batch.Draw();
    batch.Draw();  // counts once
    ExpectColor(Look({0.4f, 0.5f}), Red);
    // Reads the picture already taken. Another Look would be a new frame, for which the batch has
    // not been drawn.
    ExpectColor(ReadPixel(*Target, {0.6f, 0.5f}), Blue);
    ExpectColor(Look({0.4f, 0.5f}), Black);  // nobody asked for it in this frame
}

TEST_F(Studio, CullsInstancesByWhereTheirShaderMovesThem) {
    InstancedBatch batch(Card({0, 0, -5}, White)->Mesh, Material::Create("Surface"));
    // By their places all three would stand at the camera; only the bounds below tell them apart.
    // The first lies ahead, the second behind, the third nowhere, so one remains.
    const Mat4 places[] = {Mat4(1), Mat4(1), Mat4(1)};
    const Bounds bounds[] = {{{0, 0, 5}, Vec3(1)}, {{0, 0, -50}, Vec3(1)}, InstancedBatch::Nowhere};
    batch.SetPlaces(places);
    batch.SetBounds(bounds);
    batch.Draw();
    Look();
    EXPECT_EQ(batch.Gpu().SeenCount(), 1);
}

TEST_F(Studio, LeavesOutWhatStandsWhollyBehindALargeThing) {
    Camera->IsMain = true;
    // Half sizes of 6, 6 and 3, turned by 30 degrees. At x = 0 the front stands at 20 - 3 / cos 30
    // = 16.5, so the sight over the top, 6 high, reaches 6 / 16.5 * 40 = 14.5 at depth 40. A card
    // at height 12 is therefore hidden, and one at 14.5 is cut in half and must be drawn.
    const Occluders::Box wall{{0, 0, 20}, Mat3(Quat(AngleAxis(30, Up))) * Mat3(6, 0, 0, 0, 6, 0, 0, 0, 3)};
    Occluders::Set({&wall, 1});
    const struct {
        const char* Name;
        Vec3 Place;
        bool IsSeen;
    } cases[] = {{"behind", {0, 0, 40}, false},        {"before", {0, 0, 8}, true},
                 {"within", {0, 0, 20}, false},        {"beside", {14, 0, 40}, true},
                 {"above", {0, 18, 40}, true},         {"just behind its edge", {0, 12, 40}, false},
                 {"half behind", {0, 14.5f, 40}, true}};
    for (const auto& row : cases) {
        const auto card = Card(row.Place, Red);
        Look();
        EXPECT_EQ(card->WasSeen(), row.IsSeen) << row.Name;
        // Each row needs a card of its own, as WasSeen is asked of that card after a single frame.
        DestroyNow(card->Object());
    }
    Camera->Object()->SetPosition({0, 0, 20});  // within: it hides nothing
    const auto card = Card({0, 0, 40}, Red);
    Look();
    EXPECT_TRUE(card->WasSeen());
    // The occluders are shared by all tests, so the wall must not stay behind.
    Occluders::Set({});
}

TEST_F(Studio, ThrowsShadowsAlsoFromWhatIsNotSeen) {
    // Without light from the sky a shadow is fully black, and the sun alone decides each colour.
    Environment::Current.AmbientSky = Black;
    const auto sun = NewObject("sun")->Add<Light>();
    sun->Object()->SetRotation(LookRotation(-Up, Forward));
    const auto ground = Card({0, -2, 6}, White), roof = Card({0, 4, 6}, White);
    for (const auto& card : {ground, roof}) card->Object()->SetRotation(AngleAxis(90, Right));
    // Three times as large as the roof, so that there is ground both below the roof and beside its
    // shadow.
    ground->Object()->SetLocalScale(3);
    roof->Materials[0]->TwoSided = true;
    Camera->Object()->SetPose({{0, 1, 0}, FromEuler(25, 0, 0)});
    // Both points are fixed here, before the roof changes, and lie on the ground: one under the
    // middle of the roof, one 2 to the side in the sun.
    const Vec3 below = Camera->WorldToViewport({0, -2, 6}), beside = Camera->WorldToViewport({2, -2, 6});
    ExpectColor(Look(beside), White);
    ExpectColor(Look(below), Black);
    roof->CastShadows = Shadows::Off;
    ExpectColor(Look(below), White);
    // A thing that only casts shadows must darken the ground just as a visible one does.
    roof->CastShadows = Shadows::Only;
    ExpectColor(Look(below), Black);
    Environment::Current.World = {700, 0, 2000};
    Environment::Current.ShadowDistance = 100;  // also far from the middle of the city
    for (int frame = 0; frame < 15; ++frame) Look();
    ExpectColor(Look(below), Black);
    // A distance of 0 turns shadows off, though the roof is still there.
    Environment::Current.ShadowDistance = 0;
    ExpectColor(Look(below), White);
}

TEST_F(Studio, DrawsShadowsWithFewerTrianglesTheCoarserTheirMap) {
    using Detail = detail::GpuMesh::Detail;
    constexpr uint32_t Across = 60;  // points, 5 cm apart
    MeshData data;
    // Row by row, so the point above i is i + Across. Adding half a step puts each point into the
    // middle of a cell of 5 cm.
    for (uint32_t i = 0; i < Across * Across; ++i)
        data.Positions.push_back(Vec3(i % Across, i / Across, 0) * 0.05f + 0.025f);
    // Leaves out the last row and the last column, which have no neighbour above or to the right.
    // One triangle for each of the 59 * 59 squares makes 3481.
    for (uint32_t i = 0; i + Across + 1 < data.Positions.size(); ++i)
        if (i % Across + 1 < Across) data.AddTriangle(i, i + Across, i + 1);
    const auto mesh = Mesh::Create(std::move(data));
    detail::GpuMesh::Of(*mesh);
    // One more than the full mesh has, so the first level may be as fine as the mesh itself, while
    // each later one must be truly coarser.
    uint32_t before = uint32_t(mesh->Data().Corners.size()) + 1;
    for (const Detail detail : {Detail::Shadow, Detail::SmallShadow, Detail::FarShadow}) {
        const uint32_t corners = detail::GpuMesh::Part(*mesh, 0, detail).Count;
        EXPECT_LT(corners, before) << int(detail);
        before = corners;
    }
}

/// New maps take a whole city to draw.
TEST_F(Studio, KeepsItsShadowMapsWhileTheLoadMovesALittle) {
    NewObject("sun")->Add<Light>()->Object()->SetRotation(FromEuler(60, 0, 0));
    // Draws a frame at this load and returns the width of the shadow maps it left. The calls build
    // on each other, so their order matters.
    const auto widthAt = [&](float load) {
        Quality::Current.LoadScale = load;
        Look();
        detail::Gl::EditTexture(GL_TEXTURE_2D_ARRAY, detail::ShadowMaps::Texture());
        GLint width = 0;
        glGetTexLevelParameteriv(GL_TEXTURE_2D_ARRAY, 0, GL_TEXTURE_WIDTH, &width);
        return width;
    };
    // In two steps, as the second value depends on the first having been there.
    const int full = widthAt(1), small = widthAt(0.7f);
    EXPECT_LT(small, full);
    // At 0.8 the maps stay as they were: small when the load comes from 0.7, full when it comes
    // from 0.9. Without this play a load wavering about one limit would make new maps again and
    // again.
    EXPECT_EQ(widthAt(0.8f), small);
    EXPECT_EQ(widthAt(0.9f), full);
    EXPECT_EQ(widthAt(0.8f), full);
    // The quality is shared, so the next test would otherwise draw at a lower load scale.
    Quality::Current.LoadScale = 1;
}

TEST_F(Studio, LightsUpWhatIsAroundAPoint) {
    Environment::Current.AmbientSky = Color(0.1f, 0.1f, 0.1f);
    Card({0, 0, 5}, White)->Object()->SetLocalScale(4);
    const auto lamp = NewObject("lamp")->Add<Light>();
    lamp->Kind = Light::Shape::Point;
    lamp->Color = Red;
    lamp->Range = 2;
    // The card is at 5, so the lamp is 1 and then 1.5 away from it, both within its range of 2. In
    // the second round the camera stands at 2, only 1.5 from the lamp, and thus inside the lit
    // ball.
    for (const float ahead : {4.f, 3.5f}) {  // also with the camera nearer than its range
        lamp->Object()->SetPosition({0, 0, ahead});
        const Color middle = Look(), edge = Look({0.05f, 0.05f});
        EXPECT_GT(middle.r, 0.12f);
        // Red light must leave green at the 0.1 of the sky, and the edge of the card, out of
        // range, must have nothing else.
        EXPECT_NEAR(middle.g, 0.1f, 0.001f);
        EXPECT_NEAR(edge.r, 0.1f, 0.001f);
        Camera->Object()->SetPosition({0, 0, 2});
    }
    lamp->SetEnabled(false);
    ExpectColor(Look(), {0.1f, 0.1f, 0.1f});
}

TEST_F(Studio, MirrorsEachSideWhereItIs) {
    const auto facing = [&](Vec3 at, Vec3 way, Color color, float size) {
        const auto card = Card(at, color);
        // The second direction must not be parallel to the first, or the rotation is undefined. So
        // walls above and below take Forward in place of Up.
        card->Object()->SetRotation(LookRotation(way, std::fabs(way.y) > 0.5f ? Forward : Up));
        card->Object()->SetLocalScale(size);
        // The walls are for the probe alone; the camera later looks at layer 0 only and sees just
        // the mirror.
        card->Object()->SetLayer(1);
    };
    const struct {
        Vec3 Way;
        Color Color;
    } walls[] = {{Right, Red},     {-Right, Green},      {Up, Blue},
                 {-Up, {1, 1, 0}}, {Forward, {1, 0, 1}}, {-Forward, {0, 1, 1}}};
    for (const auto& wall : walls) facing(wall.Way * 3.f, wall.Way, wall.Color, 3.2f);
    // They hang just before their walls in the directions (1, 1, 2) and (-1, 2, 1). Plain walls
    // would look the same if a side of the cube were flipped; these marks are off the middle and
    // would show up elsewhere.
    facing({1.4f, 1.4f, 2.8f}, Forward, White, 0.5f);  // one mark ahead on the right, one above on the left
    facing({-1.4f, 2.8f, 1.4f}, Up, Black, 0.5f);
    const auto probe = NewObject("probe")->Add<ReflectionProbe>();
    probe->Layers = 1 << 1;
    probe->Resolution = 32;
    // Lets the probe take its picture while there is no mirror yet.
    Look();

    const auto mirror = Card({0, 0, 2}, White);
    // The shader ignores light and view and fills the card with what the cube map holds in the
    // direction `Way`. So one pixel tells one direction.
    mirror->Materials[0]->SetShader(std::make_shared<Shader>(std::make_unique<detail::ShaderCode>(
        SourceOf("#property cube Surroundings = black\n#property vec4 Way = 0\n#include \"Mesh.glsl\"\n"
                 "#vertex\nvoid main() { gl_Position = ToClip * vec4(ToWorld(Position), 1); }\n"
                 "#fragment\nlayout(location = 0) out vec4 Result;\nvoid main() { Result = textureLod(Surroundings, "
                 "Way.xyz, 0.); }\n"))));
    mirror->Materials[0]->Set("Surroundings", probe->Texture());
    Camera->Layers = 1;
    const auto seen = [&](Vec3 way) {
        mirror->Materials[0]->Set("Way", way);
        return Look();
    };
    for (const auto& wall : walls) ExpectColor(seen(wall.Way), wall.Color);
    ExpectColor(seen({1, 1, 2}), White);
    // The mirrored places of the white mark must show the bare wall. If white appeared here, the
    // side would be flipped from left to right.
    ExpectColor(seen({-1, 1, 2}), walls[4].Color);
    ExpectColor(seen({1, -1, 2}), walls[4].Color);
    ExpectColor(seen({-1, 2, 1}), Black);
    // The same for the black mark above: flipped along x it would appear here, flipped along both
    // axes at the opposite place below.
    ExpectColor(seen({1, 2, 1}), Blue);
    ExpectColor(seen({-1, 2, -1}), Blue);
}

TEST_F(Studio, LaysOneCameraOverAnother) {
    const auto target = RenderTarget::Create(32, 32);  // of colours
    Card({0, 0, 5}, Red);
    Card({1, 0, 9}, Blue)->Object()->SetLayer(1);  // farther, but the upper camera's
    Camera->Target = target;
    Camera->Layers = 1;
    const auto upper = NewObject("upper camera")->Add<engine::Camera>();
    upper->Target = target;
    upper->Layers = 1 << 1;
    upper->DrawOrder = 1;
    // Begins with the picture already in the target instead of a ground of its own, or the red
    // card would be gone.
    upper->Clear = engine::Camera::Ground::Before;
    Look();
    const std::vector<std::byte> pixels = Drawing::ReadNow(*target);
    // The target has 4 bytes for each pixel, blue being the third. Column 18 of row 16 is pixel 16
    // * 32 + 18 = 530, its blue is byte 2122.
    const auto isBlue = [&](int x) { return pixels[size_t(16 * 32 + x) * 4 + 2] > std::byte(200); };
    const auto isRed = [&](int x) { return pixels[size_t(16 * 32 + x) * 4] > std::byte(200); };
    EXPECT_TRUE(isRed(12) && !isBlue(12));
    // Here the two cards overlap. Blue wins though it is farther, so the depth of the lower camera
    // must not hold for the upper one.
    EXPECT_TRUE(isBlue(18) && !isRed(18));
}

TEST_F(Studio, HandsPicturesBackWithoutWaiting) {
    const auto target = RenderTarget::Create(3, 2, TextureFormat::Rgba16F);
    Drawing::SetTarget(target);
    Drawing::Clear({1, 0.5f, 2});
    std::vector<std::byte> got;
    Drawing::Read(target, [&](std::span<const std::byte> pixels) { got.assign(pixels.begin(), pixels.end()); });
    // Read only asks for the picture. The callback comes in a later frame, never within the call.
    EXPECT_TRUE(got.empty());
    // The bound of 5000 rounds ends the test with a failure instead of letting it hang if the
    // pixels do not come.
    for (int frame = 0; frame < 5000 && got.empty(); ++frame) {
        FrameLoop::Run(0.02);
        usleep(1000);  // whoever draws may have to wait for a core
    }
    // Six pixels of four halves, 8 bytes each, make 48.
    ASSERT_EQ(got.size(), 3 * 2 * 8u);  // in the target's own format
    // The cleared colour 1, 0.5, 2 and alpha 1 as 16-bit floats. The 2 also shows that nothing was
    // cut off at 1 on the way.
    const uint16_t halves[] = {0x3C00, 0x3800, 0x4000, 0x3C00};
    EXPECT_EQ(std::memcmp(got.data(), halves, sizeof halves), 0);
}

TEST_F(Studio, LetsOneCameraSeeAnotherLight) {
    Card({0, 0, 5}, White);
    const auto second = NewObject("second camera")->Add<engine::Camera>();
    second->Target = RenderTarget::Create(8, 8, TextureFormat::Rgba32F);
    // Drawn before the main camera, so a change of light that is not undone would show in the main
    // picture.
    second->DrawOrder = -1;
    // The event comes for each camera, so the listener has to pick out its own.
    const auto before = engine::Camera::OnBeforeRender.Add(&*second, [&](engine::Camera& camera) {
        if (&camera == second.Raw()) Environment::Current.AmbientSky = Red;
    });
    const auto after =
        engine::Camera::OnAfterRender.Add(&*second, [&](engine::Camera&) { Environment::Current.AmbientSky = White; });
    ExpectColor(Look(), White);
    ExpectColor(ReadPixel(*second->Target, {0.5f, 0.5f}), Red);
    // The size changes but the target object stays the same, and the next frame must fill it anew.
    second->Target->Resize(16, 4);  // whoever shows the texture keeps it
    Look();
    ExpectColor(ReadPixel(*second->Target, {0.5f, 0.5f}), Red);
    // The events are shared by all cameras and the listeners hold references to locals, so they
    // must go before this test ends.
    engine::Camera::OnBeforeRender.Remove(before);
    engine::Camera::OnAfterRender.Remove(after);
}

/// Adds a colour to the picture.
class Stain : public Component, public ImageEffect {
public:
    int Order = 0;
    bool Idle = false;
    Color Before = Black;  ///< What it found.

    int Place() const override { return Order; }
    bool IsIdle() const override { return Idle; }
    // Takes the whole picture over first, because the target does not hold it by itself, and then
    // stains a corner with its own order as red. The value found there tells which effect ran
    // last.
    void Draw(const std::shared_ptr<RenderTarget>& source, const std::shared_ptr<RenderTarget>& target) override {
        ++Draws;
        Drawing::Copy(source, target);
        Drawing::SetArea(0, 0, 4, 4);
        Drawing::Clear(Color(float(Order), 0, 0));
    }
    int Draws = 0;
};

TEST_F(Studio, RunsImageEffectsInTheirOrder) {
    Card({0, 0, 5}, White);
    // Added in the wrong order on purpose: if the order of adding counted, 3 and not 7 would be on
    // top.
    const auto late = Camera->Object()->Add<Stain>(), early = Camera->Object()->Add<Stain>(),
               idle = Camera->Object()->Add<Stain>();
    late->Order = 7;
    early->Order = 3;
    idle->Order = 9;
    idle->Idle = true;
    ExpectColor(Look(), {7, 0, 0});
    EXPECT_EQ(early->Draws, 1);
    // An idle effect is skipped altogether; with its order of 9 it would otherwise have the last
    // word.
    EXPECT_EQ(idle->Draws, 0);
    late->SetEnabled(false);
    ExpectColor(Look(), {3, 0, 0});
}

TEST_F(Studio, BendsWithBonesAndBlendShapes) {
    MeshData data;
    data.Positions = {{-1, 0, 0}, {-1, 2, 0}, {1, 2, 0}, {1, 0, 0}};
    data.Corners = {0, 1, 2, 0, 2, 3};
    // The two lower points hang on bone 0, the two upper ones on bone 1, each with its full
    // weight.
    data.Weights = {{{0}, {1}}, {{1}, {1}}, {{1}, {1}}, {{0}, {1}}};
    // A bind pose leads from the mesh into the space of its bone. The upper bone sits at height 1,
    // hence the shift by -1.
    data.BindPoses = {Mat4(1), ToMatrix({{0, -1, 0}, NoRotation})};  // the upper bone sits in the middle
    data.BlendShapes = {{"wide", {{-1, 0, 0}, {0, 0, 0}, {0, 0, 0}, {1, 0, 0}}, {}}};
    const auto body = NewObject("body")->Add<SkinnedMeshRenderer>();
    const auto lower = NewObject("lower", &*body->Object()), upper = NewObject("upper", &*lower);
    upper->SetLocalPosition({0, 1, 0});
    body->Object()->SetPosition({0, -1, 10});
    body->Mesh = Mesh::Create(std::move(data));
    body->Materials = {Material::Create("Surface")};
    body->Bones = {lower, upper};

    ExpectColor(Look(), White);
    upper->SetLocalPosition({0, 5, 0});
    body->SetBlendWeight(0, 200);  // beyond its end
    body->SetBlendWeight(7, 100);  // there is no such shape
    // The upper points go from 2 to 2 - 1 + 5 = 6. The weight of 200 applies the shape twice, so
    // the lower left point goes from -1 to -1 - 2 = -3. The weight for shape 7 must change
    // nothing.
    const MeshData baked = body->Bake();
    EXPECT_EQ(baked.Positions[0], Vec3(-3, 0, 0));
    EXPECT_EQ(baked.Positions[1], Vec3(-1, 6, 0));
    EXPECT_EQ(baked.Fault(), "");
    // The body stands at -1, so its top is at 6 - 1 = 5 in the world. Bounds of the unbent mesh
    // would end at 1 and let the body be culled while it is in view.
    EXPECT_TRUE(body->WorldBounds().Contains({0, 4.9f, 10}));
    body->Object()->SetActive(false);
    EXPECT_TRUE(body->WorldBounds().Contains({0, 4.9f, 10}));
    body->Object()->SetActive(true);
    Look();
    EXPECT_EQ(body->WorldPositions()[1], Vec3(-1, 5, 10));

    // Moves the bone after the body has been bent for this frame but before the camera draws.
    const auto listener = engine::Camera::OnBeforeRender.Add(body.Raw(), [&](const engine::Camera&) {
        upper->SetLocalPosition({0, 4.9f, 0});
    });
    Look();
    EXPECT_EQ(body->WorldPositions()[1], Vec3(-1, 5, 10)) << "one bends once in a frame, that is work enough";
    engine::Camera::OnBeforeRender.Remove(listener);
}

/// `Puff` without its texture shows nothing. So one sees what it hides.
TEST_F(Studio, ThickSmokeHidesWhatIsBehindIt) {
    struct Smoke {
        const char* What;
        float Opacity, Wear, Heat, Size, Away;
        bool Hides;
    };
    // The first row is smoke that hides; each of the others changes a single value of it, and that
    // alone must be enough to let the far card be seen.
    for (const Smoke& smoke : {Smoke{"thick", 1, 0, 0, 4, 10, true},
                               {"thin", 0.9f, 0, 0, 4, 10, false},
                               {"frayed", 1, 0.6f, 0, 4, 10, false},
                               {"glowing", 1, 0, 0.5f, 4, 10, false},
                               {"close to the eye", 1, 0, 0, 4, 4, false},
                               {"small", 1, 0, 0, 0.4f, 10, false}}) {
        SCOPED_TRACE(smoke.What);
        // One card stands 3 behind the smoke, the other far off at 100 and large enough to fill
        // the view. Only the far one may be hidden.
        const auto near = Card({0, 0, smoke.Away + 3}, Red), far = Card({0, 0, 100}, Red);
        far->Object()->SetLocalScale(100);
        const auto system = NewObject("smoke")->Add<ParticleSystem>();
        system->Object()->SetPosition({0, 0, smoke.Away});
        system->Bursts = {{0, 1}};
        system->Size = Vec2(smoke.Size);
        system->Life = Vec2(100);
        system->Colors = Gradient({{0, Blue.WithAlpha(smoke.Opacity)}});
        system->Wear = Curve::Constant(smoke.Wear);
        system->Heat = Curve::Constant(smoke.Heat);
        system->Core = 0.5f;
        system->Material = Material::Create("Puff");
        // The first frame lets the burst be born, the second is the one that is checked.
        Look();
        ExpectColor(Look(), Red);  // softly before what is near
        near->Object()->SetActive(false);
        ExpectColor(Look(), smoke.Hides ? Blue : Red);
        // Clears the stage for the next row, as all rows share one studio.
        far->Object()->SetActive(false);
        system->Object()->SetActive(false);
    }
}

}  // namespace
}  // namespace engine
