// Something to do after a lesson: a game, a sheet to print, or a book. A tap is reported to the sheet of
// suggestions.
#pragma once

#include "engine/canvas/CanvasImage.h"
#include "engine/canvas/CanvasText.h"
#include "engine/scene/Script.h"

// Sends "SuggestedTaskCardStartMsg" with the game's name, which has the prefix "printable_" for a sheet.
class UIPostLessonSuggestedTaskCard : public Script {
public:
    // The item number is the id of a book, or of a game if the card's template doesn't name one.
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

// A simple row instead of a card. Nothing listens to its taps yet.
class UILessonSuggestedTask : public Script {
public:
    void Show(Ref<Object> panelOwner, const std::string& lessonPrefix);
    void Hide() { GetObject()->SetActive(false); }
    void OnClicked();

    const Messages& Handlers() const override;

private:
    Ref<Object> owner;
};
