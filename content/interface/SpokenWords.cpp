/*
 * Puts a text at the lower edge of a screen with a plate of glass behind it. The caller gets the
 * text and sets what it says; UnderWords reads it every late frame and fits the glass to it.
 */
#include "content/interface/SpokenWords.h"

namespace content {

using namespace engine;

namespace {

/// Glass as large as the words on it.
class UnderWords : public Component {
public:
    Ref<Text> Words;

private:
    void OnLateFrame() override {
        constexpr Vec2 Margin{14, 5};
        const Ref<RectTransform> words = Words->Object()->Get<RectTransform>(), own = Object()->Get<RectTransform>();
        const bool isRead = !Words->Get().empty();
        Object()->Get<Plate>()->Color = isRead ? Glass : Glass.WithAlpha(0);
        if (!isRead) return;
        const Vec2 size = words->Size();
        // Short words get short glass: if they need 300 of the 560 units, it is 300 + 2 * 14 = 328
        // wide.
        own->SetSize(Vec2(std::min(size.x, Words->PreferredSize().x), size.y) + Margin * 2.f);
        // Both stand on their lower edges, so the glass goes down by one margin, 5 * 2 = 10 units
        // at this scale.
        own->SetAnchoredPosition(words->AnchoredPosition() - Vec2(0, Margin.y * Words->Object()->LocalScale().y));
    }
};

}  // namespace

Ref<Text> PutSpokenWords(const Panel& screen) {
    constexpr float Width = 560, Scale = 2;  // the player's choice is between sizes for a smaller canvas
    constexpr int MostLines = 2;
    const Ref<Plate> back =
        screen.Plate("Back", {B, 0, 0, Width, 0}, PlateLook{.Color = Glass.WithAlpha(0), .Lean = 0, .Radius = 5});
    const Ref<Text> words =
        screen.Text("Words", {B, 0, 0, Width, Fit}, "", type::Body, {.Align = TextAlign::Center, .Lines = MostLines});
    for (SceneObject* const part : {back->Object(), words->Object()}) part->SetLocalScale(Scale);
    back->Object()->Add<UnderWords>()->Words = words;
    return words;
}

}  // namespace content
