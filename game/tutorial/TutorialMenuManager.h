#pragma once
#include "engine/scene/SceneObject.h"
#include "game/pause/PreviewFilm.h"

#include <memory>
#include <vector>

namespace engine {
class Button;
class Graphic;
class Image;
class RawImage;
class RectTransform;
class ScrollView;
}  // namespace engine

namespace game {

class InstructionData;
class LocalizedGlyvex;
class LocalizedText;

/// A card in the list of all cards.
class TutorialEntry : public Component {
public:
    static constexpr Color SELECTED{1, 1, 1, 1}, DESELECTED{0, 0, 0, 0.9f};
    static constexpr Color TEXT_SELECTED{0, 0, 0, 0.9f}, TEXT_DESELECTED{1, 1, 1, 1};

    Ref<engine::Button> Button;
    Ref<Image> Background;
    Ref<LocalizedText> Title;
    std::shared_ptr<InstructionData> Data;

    void Init(std::shared_ptr<InstructionData> card);
    void SetSelected(bool selected);
};

/// The page on which all cards can be read again.
class TutorialMenuManager : public Component {
public:
    // Set in content; whatever is missing is left out.
    Ref<TutorialEntry> EntryPreset;  ///< Stands in the list, switched off.
    Ref<RectTransform> Content;
    Ref<ScrollView> Scroll;
    Ref<SceneObject> PreviewContainer;
    Ref<RawImage> PreviewVideoImage;
    Ref<LocalizedGlyvex> DescriptionText;
    Ref<Button> ViewButton;  ///< Shows it as in play.

    void Select(int index);  ///< Anything that is no row: none.
    void OnViewClick();
    void ResetSelectionAndScroll();
    std::shared_ptr<InstructionData> Selected() const;
    const std::vector<Ref<TutorialEntry>>& Rows() const { return rows; }

private:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override { _film.Stop(); }
    void OnFrame() override;
    void Build();
    void ShowDetails(const std::shared_ptr<InstructionData>& card);

    std::vector<Ref<TutorialEntry>> rows;
    bool built = false;
    int selectedIndex = -1;
    PreviewFilm _film;
};

}  // namespace game
