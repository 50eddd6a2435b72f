// Steps that do what the older lesson pages ask for, like a child: sorting pictures, reading books, and doing
// one task after another.

#include "app/curriculum/LessonDataManager.h"
#include "app/user/UserManager.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/CanvasButton.h"
#include "engine/scene/Scenes.h"
#include "older/activities/SortingBoard.h"
#include "older/books/BookBuilder.h"
#include "older/books/SliderTextLine.h"
#include "older/lessons/LessonsManager.h"
#include "older/lessons/UILessonActivity.h"
#include "older/lessons/UILessonSuggestedTasks.h"
#include "older/map/UILessonsMap.h"
#include "tools/play/Album.h"
#include "tools/play/Finger.h"

namespace {

constexpr double Patience = 180; // how long to wait until a page can be left, in seconds

// The visible page.
Ref<Object> OpenPage() {
    for (auto& view : Scenes::FindAll<UILessonActivity>())
        if (view->GetObject()->Get<Canvas>()->IsEnabled()) return view->GetObject();
    throw PlayError("no page of a task is open");
}

Ref<CanvasButton> FindButton(const std::string& name) {
    for (auto& button : Scenes::FindAll<CanvasButton>())
        if (button->GetObject()->name == name && button->IsInteractable()) return button;
    return {};
}

// Taps a button, and then waits. Returns false at once if there's no such button.
bool TapButton(const std::string& name, double secondsAfterward) {
    const auto button = FindButton(name);
    if (!button) return false;
    Finger::Tap(Finger::CenterOf(button->GetObject()));
    RunFor(secondsAfterward);
    return true;
}

// --- Sorting ---

void CheckPlaces(const std::vector<Ref<UISortingDropTarget>>& places, bool isCorrect) {
    for (auto& place : places) {
        const bool isAsExpected = isCorrect ? place->HoldsRightObject() : place->IsFree();
        if (!isAsExpected) throw PlayError("the cards are in the wrong places");
    }
}

// Puts all cards in the right places, or all in wrong ones.
void PlaceCards(const Ref<Object>& page, bool isCorrect) {
    const auto places = page->GetAllBelow<UISortingDropTarget>();
    const auto cards = page->GetAllBelow<UISortingObject>();
    if (cards.empty()) throw PlayError("there is nothing to sort");
    for (size_t i = 0; i < places.size(); ++i) {
        const size_t offset = isCorrect ? 0 : 1; // wrong places get the card that belongs in the next one
        const int rightPlace = int((i + offset) % cards.size());
        const auto found =
            std::ranges::find(cards, rightPlace, [](auto& each) { return each->SortedPosition(); });
        if (found == cards.end()) throw PlayError(fmt::format("no card belongs in place {}", rightPlace + 1));
        const auto& card = *found;
        if (places[i]->OccupyingObject() == card) continue;
        Finger::Draw({Finger::CenterOf(card->GetObject()), Finger::CenterOf(places[i]->GetObject())});
        RunFor(0.5);
    }
    RunFor(2); // until misplaced cards have gone home, and their places are free again
    CheckPlaces(places, isCorrect);
}

std::string SortCards(App&, PlayWords& words) {
    const bool isCorrect = !words.Skip("wrongly");
    PlaceCards(OpenPage(), isCorrect);
    return "";
}

// --- Books ---

void ReadLines(Album& album) {
    const auto lines = Scenes::FindAll<SliderTextLine>();
    for (auto& line : lines) {
        const Vector2 handle = Finger::CenterOf(line->SliderTooltipAnchor());
        Finger::Draw({handle, {Finger::At(0.97f, 0).x, handle.y}});
        album.Keep();
        RunFor(0.8); // until the next line has appeared
    }
    if (!TapButton("Read", 1)) throw PlayError("the last line can't be finished");
}

void TapText() { Finger::Tap(Finger::At(0.25f, 0.55f)); }

void RubOffCover() {
    Finger::Draw(
        {Finger::At(0.6f, 0.4f), Finger::At(0.85f, 0.5f), Finger::At(0.6f, 0.6f), Finger::At(0.85f, 0.65f)});
}

// Each spread has a text on the left, and a covered picture on the right.
void Read(const Ref<Object>& page, Album& album) {
    const auto book = page->GetBelow<BookBuilder>();
    album.Keep();
    const Vector2 spine = Finger::CenterOf(book->GetObject());
    const Vector2 cover = spine + Finger::At(0.05f, 0);
    Finger::Tap(cover);
    RunFor(1.5);
    if (book->IsClosed()) throw PlayError("the book doesn't open");
    while (!book->IsClosed()) {
        while (TapButton("Got It", 0.5)) {}
        album.Keep();
        TapText();
        RunFor(1);
        ReadLines(album);
        RubOffCover();
        RunFor(0.3);
        album.Keep();
        if (!TapButton("Corner", 1.5)) throw PlayError("the page doesn't turn");
    }
    album.Keep();
}

std::string ReadBook(App&, PlayWords& words) {
    Album album(words);
    Read(OpenPage(), album);
    return "";
}

// --- Lessons ---

void Write(Album& album) {
    TraceAllLetters();
    TapButton("Next Letters", 1); // from tracing to writing, on pages with both
    Finger::Scribble();
    RunFor(0.5);
    album.Keep();
    if (!TapButton("Written", 2)) throw PlayError("the writing isn't accepted");
}

// When a demonstration ends, its button appears again.
void Watch(Album& album) {
    if (!TapButton("Play", 1)) return;
    album.Keep();
    WaitUntil([] { return bool(FindButton("Play")); }, "the page never ends", Patience);
}

void DoPage(Album& album) {
    const Ref<Object> page = OpenPage();
    if (page->name == "Book Page") Read(page, album);
    if (page->GetBelow<SortingBoard>()) PlaceCards(page, /*isCorrect*/ true);
    const bool isForWriting = TapButton("Start", 1);
    if (isForWriting) Write(album);
    Watch(album);
    album.Keep();
}

// Turns the page as soon as that's possible. Returns false if it was the task's last page.
bool TurnPage() {
    for (double seconds = 0; seconds < Patience; seconds += 0.5) {
        if (TapButton("Next Page", 1)) return true;
        if (TapButton("Complete", 1)) {
            TapButton("Got It", 0); // closes the dialog at the end of a tutorial
            RunFor(3);
            return false;
        }
        // The page may be waiting for a film, a demonstration, or a gift that hasn't been opened.
        const bool hasTappedFilm = TapButton("Frame", 0);
        if (!hasTappedFilm) TapButton("Play", 0);
        TapButton("Gift", 0);
        RunFor(0.5);
    }
    throw PlayError("the page can't be left");
}

std::string FinishLesson(App&, PlayWords& words) {
    Album album(words);
    const auto lesson = Older::LessonsManager::I();
    if (!lesson) throw PlayError("no lesson is open; 'older-lesson' first");
    while (lesson && !FindButton("Continue")) { // `lesson` becomes null if the lesson closes
        const auto cards = Scenes::FindAll<UILessonTaskCard>();
        album.Keep();
        cards.at(size_t(lesson->CurrentLessonTaskIndex()))->OnSelected();
        RunFor(3);
        do { DoPage(album); } while (TurnPage());
    }
    album.Keep();
    TapButton("Continue", 1);
    return "";
}

// --- After a lesson ---

std::string ShowSuggestions(App&, PlayWords&) {
    if (const auto maps = Scenes::FindAll<UILessonsMap>(); !maps.empty()) {
        const int last = Users().CurrentChild()->LastCompletedLessonIndex();
        const Lesson& lesson = LessonDataManager::I()->LessonSequence()->GetLesson(last);
        maps[0]->SuggestedTasks()->Show(maps[0]->GetObject(), lesson, /*showCloseButton*/ true);
    } else if (const auto lesson = Older::LessonsManager::I()) {
        Resources::Load<ObjectTemplate>("UI/Lessons/Suggested Tasks")
            ->Instantiate(lesson->GetObject())
            ->Get<UILessonSuggestedTasks>()
            ->Show(lesson->GetObject(), lesson->OpenedLesson(), /*showCloseButton*/ true);
    } else {
        throw PlayError("neither an older lesson nor the older map is open");
    }
    RunFor(1);
    return "";
}

const PlaySteps steps{
    {"sort-cards", "[wrongly] - puts the cards of an older lesson page into their places", &SortCards},
    {"read-older", "[PICTURES] - reads the book on an older lesson page, and saves pictures of it",
     &ReadBook},
    {"finish-older-lesson", "[PICTURES] - does all tasks of a lesson on the older pages, and saves pictures",
     &FinishLesson},
    {"older-suggestions", "- shows what to do after the open lesson; on OlderMap, after the last one",
     &ShowSuggestions},
};

} // namespace
