#pragma once
#include "content/staging/Screenplay.h"
#include "engine/render/Material.h"

namespace content::staging {

/// Violet stone over somebody. It grows from where he was touched, and then he stands there like his own monument. What
/// it does is added in the order of time, each from now on:
///
///     Crust stone(s, vyrn, {0, 0.35f, 0.14f});  // metres from his hips
///     stone.Grows(1.2f);
///     …
///     stone.Beats(), stone.Cracks(0.3f);
///     stone.Bursts();
class Crust {
public:
    Crust(Screenplay& in, const Role& whose, Vec3 touch);

    void Wears(engine::Ref<engine::SceneObject> cape);  ///< Of stone, too. It hangs from its clasp.
    void SparesFace() const;                            ///< It reaches up to his chin.
    void Grows(float takes, float metres = 2.4f);       ///< So far from there; it ends at his toes.
    void Cracks(float metres, float takes = 0.12f);
    void Beats();   ///< Light inside, for as long as a heart takes.
    void Bursts();  ///< And then it is gone.
    void Goes();    ///< Without a sight: at a cut.

private:
    struct Course;
    Screenplay& _in;
    std::shared_ptr<Course> _course;
    std::shared_ptr<engine::Material> _material = engine::Material::Create("Crust");
    const Role& _whose;
};

}  // namespace content::staging
