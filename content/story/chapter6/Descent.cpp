#include "content/story/chapter6/Descent.h"

#include "content/story/chapter6/Brood.h"
#include "engine/core/Time.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"

#include <cmath>

namespace content::brood {

using namespace engine;

namespace {

/// Stays above whoever looks, like the sky, and so above the whole city.
class Descent : public Component {
    static constexpr int Count = 46;
    static constexpr float Far = 900, Near = 260, Top = 2000;  // metres above him from the street, and from that height

    void OnCreated() override {
        for (int i = 0; i < Count; ++i) {
            constexpr float Least = 7, Steps = 3.5f;
            const Ref<SceneObject> larva = PutLarva(Object(), i ? Least + Steps * float(i * 7 % 5) : 3 * Least);
            larva->Get<MeshRenderer>()->CastShadows = Shadows::Off;
        }
    }
    void OnLateFrame() override {
        constexpr float Golden = 137.508f, Wide = 2.1f;  // degrees from one to the next; times their height above him
        const Vec3 eye = Camera::Main()->Object()->Position();
        const float above = Lerp(Far, Near, Clamp01(eye.y / Top)), now = float(Time::Now());
        Object()->SetPosition(eye + Up * above);
        int i = 0;
        for (SceneObject* const larva : Object()->Children()) {
            const float turn = Golden * float(i), away = above * Wide * std::sqrt(float(i) / Count);
            const float sways = std::sin(0.4f * now + float(i));
            larva->SetLocalPosition(FromEuler(0, turn, 0) * Vec3(0, 0.12f * above * std::sin(float(3 * i)), away));
            larva->SetLocalRotation(FromEuler(75 + 20 * sways, 2 * turn + 5 * now, 0));
            ++i;
        }
    }
};

}  // namespace

Ref<SceneObject> PutDescent(const Ref<SceneObject>& parent) {
    const Ref<SceneObject> descent = NewObject("the brood over the city", parent);
    descent->SetActive(false);
    descent->Add<Descent>();
    return descent;
}

}  // namespace content::brood
