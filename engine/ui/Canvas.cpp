/*
 * Keeps the canvases that are on and lays them out. `UpdateAll` goes through them, fits each
 * topmost one to the window and rebuilds its rectangles; those below another canvas are skipped,
 * as their root's layout covers them.
 */
#include "engine/ui/Canvas.h"

#include "engine/platform/Display.h"
#include "engine/ui/text/TextLanguage.h"

#include <algorithm>

namespace engine {
namespace {

std::vector<Canvas*> Shown;
uint32_t LaidOutLanguage = 0;

}  // namespace

void Canvas::OnEnabled() { Shown.push_back(this); }
void Canvas::OnDisabled() { std::erase(Shown, this); }
std::span<Canvas* const> Canvas::All() { return Shown; }

Ref<Canvas> Canvas::Root() {
    Ref<Canvas> root(this);
    // Goes on to the top, so the last canvas found is the highest.
    for (const SceneObject* above = Object()->Parent(); above; above = above->Parent())
        if (const Ref<Canvas> canvas = above->Get<Canvas>()) root = canvas;
    return root;
}

float Canvas::ScaleFactor() const {
    const Vec2 window(Display::Size);
    // The tighter side decides: 800 by 1080 pixels give 0.5 and 1, so 0.5, and the canvas is 1600
    // by 2160 units.
    const float factor = std::min(window.x / LeastSize.x, window.y / LeastSize.y);
    // `Fit` divides by this, so an empty window must not give 0.
    return factor > 0 ? factor : 1;
}

/// The root fills the window; its scale makes a canvas unit of a pixel.
void Canvas::Fit(Vec2 window) {
    const float factor = ScaleFactor();
    if (Object()->LocalScale() != Vec3(factor)) Object()->SetLocalScale(factor);
    const Ref<RectTransform> rect = Object()->Get<RectTransform>();
    if (rect->GetPlace().Size != window / factor || rect->GetPlace().Position != window * 0.5f)
        rect->SetPlace({.Position = window * 0.5f, .Size = window / factor});
}

void Canvas::UpdateAll() {
    RectTransform::NoticeParents();
    // Texts may need other room in another language, so everything is laid out again then.
    const bool otherLanguage = LaidOutLanguage != TextLanguage::Version();
    LaidOutLanguage = TextLanguage::Version();
    for (size_t i = 0; i < Shown.size(); ++i) {  // listeners of the layout may switch canvases
        Canvas& canvas = *Shown[i];
        const Ref<RectTransform> rect = canvas.Object()->Get<RectTransform>();
        if (!rect || !canvas.IsRoot()) continue;
        canvas.Fit(Vec2(Display::Size));
        if (otherLanguage) rect->MarkAllBelow();
        rect->Rebuild();
    }
}

}  // namespace engine
