/*
 * Builds a foe's figure from its design, with a rig and an animator whose single state is the act,
 * and hangs a vertex recorder on it. The recorder is given one skinned mesh, so the figure's
 * separate parts are first joined into one, with a bone for each part. The parts must therefore be
 * assembled before they are joined, and the joined renderer must exist before it gets its
 * material.
 */
#include "content/foes/RecordedAct.h"

#include "engine/render/Material.h"

#include <algorithm>

namespace content::foes {

using namespace engine;

/// One mesh that follows all parts below an object, each in its own space. It isn't shown.
static Ref<SkinnedMeshRenderer> JoinParts(const Ref<SceneObject>& figure) {
    MeshData whole;
    std::vector<Ref<Transform>> bones;
    for (const Ref<MeshRenderer>& part : figure->InChildren<MeshRenderer>(true)) {
        MeshData mesh = part->Mesh->Data();
        mesh.Submeshes.clear();
        // The index is the number of bones so far, so it must be read before this part's own bone
        // is added: the third part's vertices hang with full weight on bone 2.
        mesh.Weights.assign(mesh.VertexCount(), {{uint16_t(bones.size())}, {1}});
        whole.Append(mesh);
        bones.emplace_back(part->Object());
    }
    // The vertices stay in the space of their own part, so the bone's transform alone carries
    // them.
    whole.BindPoses.assign(bones.size(), Mat4(1));
    const auto joined = figure->Add<SkinnedMeshRenderer>();
    joined->SetEnabled(false);
    joined->Mesh = Mesh::Create(std::move(whole), figure->Name);
    joined->Bones = std::move(bones);
    return joined;
}

RecordedAct::RecordedAct(const FoeBody& body, const Motion& act) {
    static const modelling::Surfaces surfaces("recorded");
    const auto design = std::ranges::find(FoeDesigns(), std::string_view(body.Design), &FoeDesign::Name);
    const Ref<SceneObject> figure = NewObject(body.Design);
    modelling::Assemble(design->Make(modelling::DetailLevel::Near), surfaces, figure.Raw());
    modelling::AddRig(*figure, body.Bones);
    Figure = figure->Add<Animator>();
    Figure->Graph = std::make_shared<StateGraph>(
        StateGraph{.Layers = {{.Name = "Body", .States = {{State, Act(*body.Limbs, act, body.Rests)}}}}});

    Recorder = figure->Add<game::RuntimeVertexVATRecorder>();
    Recorder->skinnedRenderer = JoinParts(figure);
    Recorder->skinnedRenderer->Materials = {surfaces.Full};
    // Rounded up, and one more for the frame at the start: a length of 29.2 gives 31.
    Recorder->maxFrames = CeilToInt(act.Length()) + 1;
    Recorder->warmupSeconds = 0;
}

}  // namespace content::foes
