// Steps about books: laying one on the table, and reading it from cover to cover as a child does.

#include "app/books/BookManager.h"
#include "app/curriculum/LessonRewards.h"
#include "app/qvui/events/BookEvents.h"
#include "engine/device/Screen.h"
#include "engine/draw/Display.h"
#include "engine/input/Input.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/Button.h"
#include "engine/ui/Panels.h"
#include "engine/ui/Slider.h"
#include "tools/play/Steps.h"

#include <fmt/core.h>

static std::string LayBook(App&, PlayWords& words) {
    const std::string path = words.Word("a book's path");
    auto book = Resources::Load<BookDataObjectSO>(path);
    if (!book) throw PlayError("there is no book " + path);
    Settle();
    for (auto& root : Scenes::Active()->Roots()) root->Destroy();
    Screen::Allow({ScreenOrientation::LandscapeLeft, ScreenOrientation::LandscapeRight});
    RunFor(0.05);
    auto viewer = Resources::Load<ObjectTemplate>("BookReader/Book")->Instantiate();
    viewer->GetBelow<BookManager>()->BuildBook(book->bookContents, BookManager::BookAvailability::Unlocked);
    RunFor(0.3);
    return "";
}

// --- A child with one finger. Places are shares of the screen, from its lower left ---

static void Point(PointerPhase phase, Vector2 place) {
    Input::Point(0, phase, place * Display::Size());
    RunFor(1.0 / 60);
}

static void Draw(const std::vector<Vector2>& line) {
    Vector2 place = line.front();
    Point(PointerPhase::Down, place);
    for (Vector2 target : line)
        while (place != target) Point(PointerPhase::Move, place = MoveTowards(place, target, 0.03f));
    Point(PointerPhase::Up, place);
    Point(PointerPhase::Gone, place);
}

static Vector2 MiddleOf(const Ref<Element>& element) {
    return element->GetPanel()->ToScreen(element->PanelBox().Center()) / Display::Size();
}

template <class T> static Ref<T> FindShown(const char* name) {
    for (auto& panel : Panels::InOrder())
        for (auto& element : panel->Root()->QAll<T>(name))
            if (element->IsDisplayed() && Panels::ElementAt(MiddleOf(element) * Display::Size()) &&
                Panels::ElementAt(MiddleOf(element) * Display::Size())->IsInside(element))
                return element;
    return {};
}

static void ConfirmBubbles() {
    while (auto button = FindShown<Button>("TooltipConfirmButton")) {
        Draw({MiddleOf(button)});
        RunFor(0.5);
    }
}

static void Keep(const std::string& pictures, int page, const char* what) {
    if (!pictures.empty()) Display::SavePicture(fmt::format("{}-{}-{}.png", pictures, page, what));
}

// Draws each line's handle to its end, until the sliders close.
static void ReadLines(const std::string& pictures, int page) {
    Draw({{0.25f, 0.5f}});
    RunFor(0.8);
    for (int line = 0; line < 20; ++line) {
        Ref<Element> next = FindShown<Button>("NextButton");
        if (!next) return;
        for (auto& slider : next->PanelRoot()->QAll<Slider>())
            if (Panels::ElementAt(MiddleOf(slider->Handle()) * Display::Size())) {
                const Vector2 handle = MiddleOf(slider->Handle());
                if (std::abs(handle.y - 0.5f) < 0.2f) Draw({handle, {0.97f, handle.y}});
            }
        Keep(pictures, page, fmt::format("line{}", line + 1).c_str());
        Draw({MiddleOf(next)});
        RunFor(0.8);
    }
    throw PlayError("the sliders don't close");
}

static void RubPicture() {
    std::vector<Vector2> way;
    for (float y = 0.8f; y > 0.3f; y -= 0.1f) {
        way.push_back({0.55f, y});
        way.push_back({0.95f, y - 0.05f});
    }
    Draw(way);
    RunFor(0.5);
}

static std::string ReadBook(App&, PlayWords& words) {
    const std::string pictures = words.IsEmpty() ? "" : words.Word("where pictures go");
    int page = 0;
    bool isClosed = false;
    const Held<Element> reader = Make<Element>(); // ends the handlers
    BookEvents::OnBookOpened.Add(*reader, [&] { page = 1; });
    BookEvents::PageTurnAnimationComplete.Add(*reader, [&] { ++page; });
    BookEvents::OnBookClosed.Add(*reader, [&] { isClosed = true; });

    Keep(pictures, 0, "cover");
    Draw({{0.5f, 0.5f}});
    RunFor(1.8);
    if (page != 1) throw PlayError("the book doesn't open");
    while (!isClosed) {
        const int current = page;
        Keep(pictures, page, "a");
        ConfirmBubbles();
        ReadLines(pictures, page);
        RubPicture();
        Keep(pictures, page, "b");
        Draw({{0.98f, 0.05f}});
        RunFor(1.5);
        if (page == current && !isClosed) throw PlayError(fmt::format("page {} doesn't turn", page));
    }
    Keep(pictures, page + 1, "back");
    return fmt::format("The book has {} pages.", page);
}

static const PlaySteps steps{
    {"book", "PATH - lays a book on a table, in place of the scene", &LayBook},
    {"read", "[PICTURES] - reads the book on the table from cover to cover, and keeps pictures of it",
     &ReadBook},
};
