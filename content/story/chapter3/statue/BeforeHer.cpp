/*
 * Puts a living picture of the kneeling infant into a region: enabling the component builds a
 * small play on a stage of its own, late frames move that play's clock on, and disabling destroys
 * the stage after a delay.
 */
#include "content/story/chapter3/statue/Statue.h"
#include "engine/core/Fresh.h"
#include "engine/core/Time.h"

namespace content::statue {

using engine::Ref, engine::SceneObject, staging::Screenplay;

namespace {

/// As the film finds it, which brings its own.
class KneelsThere : public engine::Component {
    void OnEnabled() override {
        _stage = engine::NewObject("somebody tall");
        *_scene = std::make_unique<Screenplay>(_stage);
        staging::Giant& infant = staging::Giant::Enters(**_scene, foes::InfantBody(), Kneels, South);
        // The child may end with this function: its skin hangs on the infant, and the function
        // that moves the eyes has its own copy of the handle to the lids.
        const Child child(**_scene, infant);
        infant.Does(Begs(), 0).Looks(staging::Fixed(HerFace), 0.01f);
        WantsUp(infant, 0, 1);
    }
    void OnDisabled() override {
        constexpr float Fades = 1;  // second until the picture is black
        if (_stage) engine::Destroy(_stage, Fades);
    }
    void OnLateFrame() override { (*_scene)->Live((*_scene)->Now += engine::Time::Delta()); }

    Ref<SceneObject> _stage;
    engine::Fresh<std::unique_ptr<Screenplay>> _scene;
};

}  // namespace

void PutBeforeHer(const Ref<SceneObject>& region) { region->Add<KneelsThere>(); }

}  // namespace content::statue
