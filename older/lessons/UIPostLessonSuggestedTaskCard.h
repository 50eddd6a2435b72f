// Something to do after a lesson: a game, a sheet to print, or a book. The sheet of suggestions hears of a
// tap.
#pragma once

#include "engine/canvas/CanvasImage.h"
#include "engine/canvas/CanvasText.h"
#include "engine/scene/Script.h"

// Sends "SuggestedTaskCardStartMsg" with the game's name, which begins with "printable_" for a sheet.
class UIPostLessonSuggestedTaskCard : public Script {
public:
    // The item is the id of a book, or of a game if none stands in the card's template.
    void Show(int itemNumber, const std::string& suggestionText);
    void Hide() { GetObject()->SetActive(false); }
    virtual void OnStartButtonClicked();

    const Messages& Handlers() const override;
    void Fields(Archive& archive) override;

protected:
    virtual void ShowItem(int number);

    Ref<CanvasImage> picture;

private:
    Ref<CanvasText> cardText;
    std::string gameToStart;
};

// Sends "SuggestedTaskBookCardMsg" with the book's number.
class UIPostLessonSuggestedBookTaskCard : public UIPostLessonSuggestedTaskCard {
public:
    void OnStartButtonClicked() override;
    void Fields(Archive& archive) override;

private:
    void ShowItem(int number) override;

    Ref<CanvasText> bookTitle;
    int bookNumber = 0;
};

// A plain row in place of a card. Nobody listens to its taps yet.
class UILessonSuggestedTask : public Script {
public:
    void Show(Ref<Object> panelOwner, const std::string& lessonPrefix);
    void Hide() { GetObject()->SetActive(false); }
    void OnClicked();

    const Messages& Handlers() const override;

private:
    Ref<Object> owner;
};
