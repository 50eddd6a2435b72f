// GrownupGateView: the sheet that asks for three numbers, written as words so that only a grown-up can read
// them. Above the keys, it shows what they unlock. GrownupGateEvents tell whether a grown-up has passed.
#pragma once

#include "app/qvui/UIView.h"
#include "engine/assets/Asset.h"
#include "engine/base/Enum.h"

class Button;
class Label;
class Picture;
struct BookDataObjectSO;

ENUM(ContentPreviewType, Book, Game, Video)

class GrownupGateView : public UIView {
public:
    static constexpr int GrownupGateInputSequenceLength = 3;
    static constexpr int GrownupGateKeypadButtonCount = 9;

    using UIView::UIView;

    void Show() override;
    void Hide() override;                             // further calls do nothing
    void SetKeypadToSimpleMode() { isSimple = true; } // uses the keys 1 to 9

    // Shows the lesson, book, game or film that the gate unlocks.
    void RenderContentForLessonTemplate(int lessonNumber, const std::string& lessonSummaryText);
    void RenderContentForGrownupLessonTemplate(const std::string& text);
    void RenderContentForFullTemplate(int unlockLessonIndex, const Asset<BookDataObjectSO>& book);
    void RenderContentForFullTemplate(int unlockLessonIndex, const Asset<Picture>& previewSprite,
                                      const std::string& contentName, ContentPreviewType previewType);
    void RenderContentForFullTemplate(const Asset<Picture>& previewSprite); // for what's behind the map's fog
    void RenderContentForCatchAllTemplate(); // for anything else, without a preview

protected:
    void SetVisualElements() override;
    void RegisterButtonCallbacks() override;

private:
    Task<> Open();
    Task<> Close();
    Task<> CheckInputSequenceCorrectness();
    Task<bool> ShakeKeypadContainerHorizontally(); // returns whether the sheet is still open
    Task<bool> StaysOpenFor(int milliseconds);     // waits, and returns whether the sheet is still open

    void HandleKeypadButtonClicked(int index);
    void ResetGrownupGate();
    void SelectNumberKeyPadButtonValuesAndCorrectIndices();
    void RefreshVisualElementsContent();
    void SetKeypadEnabled(bool on);
    void EnableTemplate(const char* name);
    void SetPreview(const char* container, const std::string& category, const std::string& contentName,
                    const std::string& recommendation);

    std::vector<int> keypadButtonNumberValues;   // ascending
    std::vector<int> correctKeypadButtonIndices; // also ascending; to be pressed in this order
    std::vector<int> keypadButtonIndicesPressed;
    bool isSimple = false, isGrownupGateOpened = false, isGrownupGatePassed = false, isClosing = false;

    Ref<Element> keypadContainer;
    std::vector<Ref<Label>> words;
    std::vector<Ref<Element>> progressDots;
    std::vector<Ref<Button>> keypadButtons;
};
