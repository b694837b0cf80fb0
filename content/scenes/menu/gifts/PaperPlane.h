#pragma once
#include "content/interface/Panel.h"
#include "engine/core/RoutineHandle.h"

namespace game {
class LocalizedGlyvex;
}

namespace content {

/// Somebody in the city sends him a few words. A paper plane comes over the roofs and unfolds; both answers are equally
/// large, and the cape lies on "later".
class PaperPlane : public engine::Component {
public:
    static engine::Ref<PaperPlane> Put();

    struct Letter {
        std::shared_ptr<game::Sentence> From, Words, Yes;
        engine::Delegate<void()> OnYes;
    };
    void Send(const Letter& letter);
    bool IsHere() const { return _isHere; }

private:
    void OnStarted() override;
    engine::Routine Fly();
    engine::Routine Unfold(float from, float to);
    void Agree();
    void Close();

    engine::Ref<engine::SceneObject> _plane, _card;
    engine::Ref<engine::Button> _yes, _later;
    engine::Ref<game::LocalizedGlyvex> _from, _words, _yesWords;
    Letter _letter;
    bool _isHere = false;
};

}  // namespace content
