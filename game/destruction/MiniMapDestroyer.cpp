/*
 * Blanks out triangles of the map's houses as buildings fall and puts them back on a reset. Boxes
 * queue up on the main thread, and one routine takes them in turn, handing each to a background
 * task that writes only to the shared city data. The meshes on show change after that task has
 * ended, back on the routine. A reset that comes while the task runs only leaves a mark, and the
 * routine restores everything once the task is done.
 */
#include "game/destruction/MiniMapDestroyer.h"

#include "engine/core/Routine.h"
#include "engine/jobs/Jobs.h"
#include "engine/render/MeshRenderer.h"

#include <algorithm>

namespace game {

void MiniMapDestroyer::OnStarted() {
    _city = std::make_shared<City>();
    for (const Ref<MeshRenderer>& renderer : Object()->InChildren<MeshRenderer>(true)) {
        renderer->Mesh = Mesh::Create(renderer->Mesh->Data(), renderer->Mesh->Name());  // this map's own
        const MeshData& data = renderer->Mesh->Data();
        // Pieces and shown meshes are added in step, so an index means the same mesh in both
        // lists; showing and restoring rely on that.
        _city->Pieces.push_back({data.Positions, data.Corners, data.Corners});
        _shown.push_back(renderer->Mesh);
    }
}

void MiniMapDestroyer::DestroyBuilding(const Ref<BoxCollider>& buildingBox) {
    if (!_city || !buildingBox) return;
    pendingBoxes.push_back(buildingBox);
    if (!_loop) StartRoutine(_loop, ProcessQueueAsync());
}

Routine MiniMapDestroyer::ProcessQueueAsync() {
    while (!pendingBoxes.empty()) {
        const Ref<BoxCollider> box = pendingBoxes.front();
        pendingBoxes.pop_front();
        if (!box) continue;
        // All pieces lie where this object lies.
        const Vec3 roof = Up * (RoofHeight / 2);
        // Half of the roof height goes into the centre and half into the half size, so only the
        // top rises: a box from 0 to 20 m gets centre 40 and half height 40.5, which reaches from
        // -0.5 to 80.5.
        const CarveJob job{glm::inverse(box->Object()->ToWorldMatrix()) * Object()->ToWorldMatrix(),
                           box->Center() + roof, box->Size() / 2.f + threshold + roof};
        co_await Done(RunInBackground([city = _city, job] { CarveTriangles(*city, job); }));
        if (std::exchange(_isStale, false))
            Restore();
        else
            ShowChanges(box);
    }
}

void MiniMapDestroyer::CarveTriangles(City& city, const CarveJob& job) {
    for (Piece& piece : city.Pieces)
        for (size_t i = 0; i + 2 < piece.Triangles.size(); i += 3) {
            uint32_t* const corners = &piece.Triangles[i];
            if (!corners[0] && !corners[1] && !corners[2]) continue;
            // The middle decides for the whole triangle, so one that straddles the edge goes or
            // stays undivided.
            const Vec3 middle =
                (piece.Vertices[corners[0]] + piece.Vertices[corners[1]] + piece.Vertices[corners[2]]) / 3.f;
            const Vec3 off = glm::abs(TransformPoint(job.combinedMatrix, middle) - job.localCenter);
            if (!glm::all(glm::lessThanEqual(off, job.halfSize))) continue;
            corners[0] = corners[1] = corners[2] = 0;
            piece.IsChanged = true;
        }
}

static void Show(Mesh& mesh, const std::vector<uint32_t>& triangles) {
    MeshData data = mesh.Data();
    data.Corners = triangles;
    mesh.SetData(std::move(data));
}

void MiniMapDestroyer::ShowChanges(const Ref<BoxCollider>& box) {
    constexpr float Lasts = 3;
    bool isAnyChanged = false;
    for (size_t i = 0; i < _shown.size(); ++i) {
        Piece& piece = _city->Pieces[i];
        if (!std::exchange(piece.IsChanged, false)) continue;
        Show(*_shown[i], piece.Triangles);
        isAnyChanged = true;
    }
    // The box may have gone while the task ran, and a box queued twice finds nothing left to take
    // the second time.
    if (!isAnyChanged || !FracturedCube || !box) return;
    const Ref<SceneObject> cube = Instantiate(FracturedCube, box->Object()->Pose());
    cube->SetLocalScale(box->Size() / 2.f);
    Destroy(cube, Lasts);
}

void MiniMapDestroyer::ResetMesh() {
    if (!_city) return;
    pendingBoxes.clear();
    if (_loop)
        _isStale = true;  // the task still writes
    else
        Restore();
}

void MiniMapDestroyer::Restore() {
    for (size_t i = 0; i < _shown.size(); ++i) {
        Piece& piece = _city->Pieces[i];
        // A carve that was overtaken by a reset may have left this set.
        piece.IsChanged = false;
        if (piece.Triangles == piece.Original) continue;
        piece.Triangles = piece.Original;
        Show(*_shown[i], piece.Triangles);
    }
}

}  // namespace game
