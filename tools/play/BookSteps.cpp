// Steps for books: opening one, and reading it from cover to cover like a child.

#include "app/books/BookManager.h"
#include "app/curriculum/LessonRewards.h"
#include "app/qvui/events/BookEvents.h"
#include "engine/device/Screen.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/Button.h"
#include "engine/ui/Slider.h"
#include "tools/play/Album.h"
#include "tools/play/Finger.h"

static std::string LayBook(App&, PlayWords& words) {
    const std::string path = words.Word("a book's path");
    auto book = Resources::Load<BookDataObjectSO>(path);
    if (!book) throw PlayError("there is no book " + path);
    ClearScene();
    Screen::Allow({ScreenOrientation::LandscapeLeft, ScreenOrientation::LandscapeRight});
    RunFor(0.05);
    auto viewer = Resources::Load<ObjectTemplate>("BookReader/Book")->Instantiate();
    viewer->GetBelow<BookManager>()->BuildBook(book->bookContents, BookManager::BookAvailability::Unlocked);
    RunFor(1); // the loading screen may still be covering it
    return "";
}

// --- Reading ---

static void ConfirmBubbles() {
    while (auto button = Finger::Find<Button>("TooltipConfirmButton")) {
        Finger::Tap(Finger::CenterOf(button));
        RunFor(0.5);
    }
}

// Opens the page's text as one slider per line, and drags each line's handle to the end, until they close.
static void ReadLines(const Album& album, int page) {
    Finger::Tap(Finger::At(0.25f, 0.5f)); // the text is on the left page
    RunFor(0.8);
    for (int line = 0; line < 20; ++line) {
        Ref<Element> next = Finger::Find<Button>("NextButton");
        if (!next) return;
        for (auto& slider : next->PanelRoot()->QAll<Slider>()) {
            const Vector2 handle = Finger::CenterOf(slider->Handle());
            // The current line is always halfway down the screen.
            const bool isCurrentLine = std::abs(handle.y / Display::Size().y - 0.5f) < 0.2f;
            if (!isCurrentLine || !Finger::ElementAt(handle)) continue;
            const float rightEnd = Finger::At(0.97f, 0).x;
            Finger::Draw({handle, {rightEnd, handle.y}});
        }
        album.Keep(fmt::format("{}-line{}", page, line + 1));
        Finger::Tap(Finger::CenterOf(next));
        RunFor(0.8);
    }
    throw PlayError("the sliders don't close");
}

// The picture on the right page is covered until a finger rubs it.
static void RubPicture() {
    std::vector<Vector2> line;
    for (float y = 0.2f; y < 0.7f; y += 0.1f) {
        line.push_back(Finger::At(0.55f, y));
        line.push_back(Finger::At(0.95f, y + 0.05f));
    }
    Finger::Draw(line);
    RunFor(0.5);
}

static std::string ReadBook(App&, PlayWords& words) {
    const Album album(words);
    int page = 0;
    bool isClosed = false;
    const Held<Element> reader = Make<Element>(); // owns the event handlers below
    BookEvents::OnBookOpened.Add(*reader, [&] { page = 1; });
    BookEvents::PageTurnAnimationComplete.Add(*reader, [&] { ++page; });
    BookEvents::OnBookClosed.Add(*reader, [&] { isClosed = true; });

    album.Keep("0-cover");
    Finger::Tap(Finger::At(0.5f, 0.5f)); // opens the book
    RunFor(1.8);
    if (page != 1) throw PlayError("the book doesn't open");
    while (!isClosed) {
        const int current = page;
        album.Keep(fmt::format("{}-a", page));
        ConfirmBubbles();
        ReadLines(album, page);
        RubPicture();
        album.Keep(fmt::format("{}-b", page));
        Finger::Tap(Finger::At(0.98f, 0.95f)); // the corner that turns the page
        RunFor(1.5);
        if (page == current && !isClosed) throw PlayError(fmt::format("page {} doesn't turn", page));
    }
    album.Keep(fmt::format("{}-back", page + 1));
    return fmt::format("The book has {} pages.", page);
}

static const PlaySteps steps{
    {"book", "PATH - lays a book on a table, in place of the scene", &LayBook},
    {"read", "[PICTURES] - reads the book on the table from cover to cover, and saves pictures of it",
     &ReadBook},
};
