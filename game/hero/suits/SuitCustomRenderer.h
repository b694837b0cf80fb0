#pragma once
#include "engine/animation/Animator.h"
#include "engine/core/RoutineHandle.h"
#include "engine/render/Camera.h"
#include "engine/render/Environment.h"
#include "engine/ui/Image.h"
#include "game/Game.h"

namespace game {

class SuitData;
class SuitEquip;

/// Shows the hero in the pause menu, in any suit: another body of his, seen by a camera of its own, whose picture lies
/// in the menu. Each page has a view. The camera stands at this object, which the view places.
class SuitCustomRenderer : public DispatchedBehaviour {
public:
    /// Those with a use of their own, by their place among `_senarios`.
    enum View { Resting, Skills, Suits };

    struct Senario {
        std::string _animationName;  ///< State that he plays.
        float _orthoSize = 1;        ///< Half the height that is seen, in metres.
        Vec2 _yawPitch{0};           ///< Degrees by which the camera is turned about x and y.
        Vec3 _offset{0.5f, 0, -5};  ///< Where he stands in the picture, 0..1 from the left; the camera's way up, ahead.
        bool _spin = false;         ///< He turns once.
        bool _instant = false;      ///< Else the camera glides there.
        float _teethGrin = 0;       ///< 0..100.
        float _windMain = 0, _windTurbulence = 0, _windDirectionAngleX = 0, _windDirectionAngleY = 0;
    };
    std::vector<Senario> _senarios;
    Senario _zoomSenario;  ///< The other end of the way on which a finger brings him nearer, to the view of the suits.
    int currentSenario = -1;

    Ref<SuitEquip> _suit;  ///< Dresses him.
    std::shared_ptr<const StateGraph> controller;
    Ref<Transform> _pivot;  ///< The camera's way counts from there.
    Ref<Camera> _camera;
    Ref<RawImage> Viewport;
    std::shared_ptr<const Material> ImageMaterial;  ///< It knows `Dissolve`: 1, and nothing is seen.
    float _resolutionScale = 0.75f;                 ///< Of the window's.
    float DissolveDuration = 0.35f;                 ///< Seconds.
    float TeethGrinLerpSpeed = 5;                   ///< Of the way, a second.
    std::string PreviewLayer = "Preview";           ///< A mask of one layer.
    bool LoadSavedSuitOnStart = true;
    Ref<Transform> WindRelativeTransform;  ///< None: this object.
    bool OverrideAmbient = true;
    Color AmbientColor{0.5f, 0.5f, 0.5f, 1};
    bool DisableShadows = true;
    Ref<RectTransform> DragArea;  ///< Where a finger may begin to turn him.

    std::shared_ptr<SuitData> LoadedSuit;

    bool Enable() const { return _enable; }
    void SetEnable(bool enable);
    void SwitchView(int index, bool forceNoSpin = false);
    void SuddenSetCurrentView();  ///< The camera is there at once.
    void LoadSuit(const std::shared_ptr<SuitData>& suit);
    void LoadSuitByIndex(int index);  ///< Of the catalogue.
    void DissolveIn() { Dissolve(1, 0); }
    void DissolveOut() { Dissolve(0, 1); }
    void ApplyPreviewLayer();
    void PowerUpSeq();  ///< He clenches his fists. Only in the view of the skills.
    void RefreshReset();
    void Drag(Vec2 pixels);  ///< A finger moved: aside it turns him, up it brings him nearer.

private:
    void OnEnabled() override;
    void OnStarted() override;
    void OnDisabled() override;
    void OnDestroyed() override;
    void UpdateMe() override;
    void LateUpdateMe() override;

    const Senario* Now() const;
    void ShowAll(bool shown);
    void BuildPicture();
    void FollowFinger();
    void Place();
    void PrepareCape();
    void ApplyWind();
    void ShowGrin(float step);

    void Dissolve(float from, float to);
    Routine DissolveRoutine(float from, float to);
    void SetDissolve(float share);
    Routine PowerUpRoutine();

    void BeforeRender(Camera& camera);
    void AfterRender(Camera& camera);
    void RestoreRendering();

    bool _enable = true;
    Vec2 _yawPitch{0};
    Vec3 _offset{0.5f, 0, 0}, _currentOffset{0.5f, 0, 0};
    float _orthoSize = 1;
    float _dragZoom = 0, _dragRotate = 0;  // 0..1, degrees
    float _spinAngle = 360;
    bool _dragging = false;
    Ref<Animator> _animator;
    int _teethGrinKey = -1;
    float _grinWeight = 0;
    bool _powerGrin = false;
    std::shared_ptr<RenderTarget> _picture;
    Int2 _screen{0};  // for which it was made
    std::shared_ptr<Material> _material;
    RoutineHandle _dissolve, _powerUp;

    /// What the scene had before this camera's turn.
    struct Rendering {
        bool IsApplied = false, HasAmbient = false, HasShadows = false;
        Environment::AmbientKind Ambient{};
        Color Sky;
        float ShadowDistance = 0;
    } _saved;
};

}  // namespace game
