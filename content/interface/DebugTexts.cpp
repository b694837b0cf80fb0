// Shows what code writes into the world by `GizmoUtility::DebugText`.
#include "content/interface/Panel.h"
#include "engine/render/Camera.h"
#include "game/tools/drawing/GizmoUtility.h"

namespace content {

using namespace engine;

namespace {

using DebugText = game::GizmoUtility::DebugText;

// Keeps one label per text, matched by index. The pool grows to the largest number seen and isn't
// cut back: after five texts, three leave labels 3 and 4 inactive for later use.
class ShownTexts : public Component {
    struct Label {
        Ref<content::Plate> Plate;
        Ref<engine::Text> Text;
    };

    void OnLateFrame() override {
        const std::vector<DebugText::Debug2String>& texts = Object()->Get<DebugText>()->Strings;
        while (_labels.size() < texts.size()) _labels.push_back(PutLabel());
        for (size_t i = 0; i < _labels.size(); ++i) {
            const Ref<Camera> camera = Camera::Main();
            // A z of zero or less lies level with the camera or behind it, where the projected x
            // and y mean nothing on the screen.
            const bool isShown = i < texts.size() && camera && camera->WorldToScreen(texts[i].pos).z > 0;
            _labels[i].Plate->Object()->SetActive(isShown);
            if (isShown) Show(_labels[i], texts[i], camera->WorldToScreen(texts[i].pos));
        }
    }

    Label PutLabel() {
        constexpr int Below = 880;  // the city's meter and the panel
        // Made with the first label, so a DebugText that writes nothing gets no screen.
        if (!_screen) _screen = Panel::Screen("labels", Below, Object()).Object();
        const Panel label = Panel(_screen).Row("label", {C, 0, 0, Fit, Fit},
                                               {.Padding = {.Left = 16, .Right = 16, .Above = 4, .Below = 4}});
        return {label.Add<content::Plate>(), label.Text("text", {C, 0, 0, Fit, Fit}, "", type::Small)};
    }

    static void Show(const Label& label, const DebugText::Debug2String& text, Vec3 seen) {
        label.Text->Set(text.text);
        label.Text->Color = text.color.value_or(Glove);
        label.Plate->Color = text.bgColor.value_or(Glass);
        label.Plate->Object()->SetPosition({seen.x, seen.y, 0});
    }

    Ref<SceneObject> _screen;
    std::vector<Label> _labels;
};

// Exists for its initialiser, which subscribes at program start. Each DebugText made later gets
// its ShownTexts on the same object, which is where OnLateFrame looks for the strings.
const auto Added = DebugText::OnMade.Add([](DebugText& texts) { texts.Object()->Add<ShownTexts>(); });

}  // namespace
}  // namespace content
