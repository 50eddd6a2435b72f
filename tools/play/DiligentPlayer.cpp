// A player who does what each page of a lesson asks for, until the lesson ends. She finds out where things go
// by trying, as children do.

#include "app/books/BookManager.h"
#include "engine/base/Clock.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "tools/play/Album.h"
#include "tools/play/Finger.h"

#include <algorithm>

namespace {

class DiligentPlayer {
public:
    DiligentPlayer(App& playedApp, PlayWords& words) : app(playedApp), album(words) {}

    std::string Play() {
        while (ReachTask()) PlayTask();
        album.Keep("complete");
        Tap(Done);
        return fmt::format("{} tasks, {} pages.", task, pagesPlayed);
    }

private:
    static constexpr double Patience = 30, MaxFilmLength = 240, BetweenPictures = 6;
    static constexpr int MaxTries = 40, MaxPages = 100;
    static constexpr const char* Done = "LessonCompleteContinueButton";

    // --- Moving through the lesson ---

    static bool IsInTask() { return bool(Finger::Find("CloseActivity")); }

    // Opens the next task, or returns false if there are no more.
    bool ReachTask() const {
        const double begin = Clock::UnscaledTime();
        while (!IsInTask()) {
            // A lesson with a single task has no task list. When that task is done, the map opens.
            const bool hasLeftLesson = task > 0 && Scenes::Active()->name != "Lessons";
            if (CanTap(Done) || hasLeftLesson) return false;
            if (auto card = Finger::Find("", "task--active")) Finger::Tap(Finger::CenterOf(card));
            AnswerDialog();
            if (Clock::UnscaledTime() > begin + Patience) throw PlayError("no task can be opened");
            RunFor(0.5);
        }
        return true;
    }

    // Answers any question before a task. The child wants to go on, even without the film.
    static void AnswerDialog() {
        static constexpr std::pair<const char*, const char*> answers[] = {
            {"ButtonOneCurriculum", "Skip preparation"},
            {"ButtonOneCurriculum", "Continue where we left off"},
            {"ButtonTwo", "Skip Task"},
            {"ButtonOne", "OK, got it!"}};
        for (auto& [button, text] : answers)
            if (const auto found = Finger::Find(button); found && found->Q<Label>()->Text() == text)
                return Finger::Tap(Finger::CenterOf(found));
    }

    void PlayTask() {
        ++task;
        page = 0;
        RunFor(2);
        while (IsInTask()) {
            if (page == MaxPages) throw PlayError(fmt::format("task {} never ends", task));
            PlayPage();
        }
    }

    void PlayPage() {
        ++page;
        ++pagesPlayed;
        while (Tap("TooltipConfirmButton")) RunFor(0.5);
        album.Keep(NameOfPage());
        if (Scenes::Find<BookManager>())
            FollowStep(app, "read" + album.Argument(NameOfPage()));
        else if (Finger::Find("StartButton"))
            TraceAndWrite();
        else if (!FindFreeSlots().empty())
            DragItemsIntoSlots();
        else
            Slide(); // does nothing if the page has no sliders
        WatchToTheEnd();
        Tap("NextButton");
        RunFor(1.2);
    }

    // --- Pages ---

    static void Slide() {
        for (auto& slider : Finger::FindAll<Slider>("Slider")) {
            const Vector2 begin = Finger::CenterOf(slider->Handle());
            const float endX = 2 * Finger::CenterOf(slider).x - begin.x; // mirrors the start
            Finger::Draw({begin, {endX, begin.y}});
        }
    }

    void TraceAndWrite() {
        Tap("StartButton");
        RunFor(0.7);
        TraceAllLetters();
        album.Keep(NameOfPage() + "-traced");
        Tap("NextButton");
        RunFor(0.7);
        Finger::Scribble();
        album.Keep(NameOfPage() + "-written");
        Tap("CompleteButton");
        RunFor(0.7);
    }

    // Tries out which item belongs in which slot. Wrong items return, and go to other slots in the next try.
    void DragItemsIntoSlots() {
        for (size_t tries = 0; !CanGoOn(); ++tries) {
            if (tries == MaxTries) throw PlayError("nothing fits");
            const auto slots = FindFreeSlots(), items = FindLooseItems();
            for (size_t i = 0; i < std::min(slots.size(), items.size()); ++i) {
                const auto& item = items[(i + tries) % items.size()];
                Finger::Draw({Finger::CenterOf(item), Finger::CenterOf(slots[i])});
            }
            RunFor(0.8); // wrong items are marked by now, but still in their slots
            if (tries == 0) album.Keep(NameOfPage() + "-tried");
            RunFor(2); // until they've returned
        }
        album.Keep(NameOfPage() + "-solved");
    }

    static std::vector<Ref<Element>> FindFreeSlots() {
        auto slots = Finger::FindAll("", "drag-and-drop__slot");
        std::erase_if(slots, [](auto& slot) { return slot->HasClass("drag-and-drop__slot--disabled"); });
        for (auto& item : FindSlottedItems())
            std::erase_if(slots,
                          [&](auto& slot) { return item->PanelBox().Contains(slot->PanelBox().Center()); });
        return slots;
    }

    // Includes those that a finger can't reach.
    static std::vector<Ref<Element>> FindSlottedItems() {
        std::vector<Ref<Element>> items;
        for (auto& panel : Panels::InOrder())
            for (const char* kind : {"drag-and-drop__item--slotted", "match-word__item--slotted"})
                for (auto& item : panel->Root()->QAll("", kind)) items.push_back(item);
        return items;
    }

    // The items that aren't in a slot, from left to right. Some pages list them in the order of their slots,
    // so without sorting, the first try would always be right there.
    static std::vector<Ref<Element>> FindLooseItems() {
        auto items = Finger::FindAll("", "drag-and-drop__item");
        for (auto& card : Finger::FindAll("", "match-word__card")) items.push_back(card->Parent());
        std::erase_if(items, [](auto& item) {
            return item->HasClass("drag-and-drop__item--origin") || // only marks where an item started
                   item->HasClass("drag-and-drop__item--slotted") ||
                   item->HasClass("match-word__item--slotted");
        });
        std::ranges::sort(items, {}, [](auto& item) {
            const Vector2 at = Finger::CenterOf(item);
            return std::pair(at.x, at.y);
        });
        return items;
    }

    // Waits until the page lets the child go on. Films and slide shows only do so at their end.
    void WatchToTheEnd() {
        Tap("Thumbnail");
        const double begin = Clock::UnscaledTime();
        double nextPictureTime = begin + BetweenPictures / 2;
        while (!CanGoOn()) {
            const double now = Clock::UnscaledTime();
            if (now > begin + MaxFilmLength) throw PlayError("the page never ends");
            if (now >= nextPictureTime) {
                nextPictureTime += BetweenPictures;
                album.Keep(fmt::format("{}-at{:03.0f}", NameOfPage(), now - begin));
            }
            RunFor(0.1);
        }
    }

    // --- Looking and touching ---

    static bool CanGoOn() { return CanTap("NextButton"); }
    static bool CanTap(const char* name) {
        const auto element = Finger::Find(name);
        return element && element->IsEnabledInTree();
    }
    static bool Tap(const char* name) {
        if (!CanTap(name)) return false;
        Finger::Tap(Finger::CenterOf(Finger::Find(name)));
        return true;
    }
    std::string NameOfPage() const { return fmt::format("{}.{}", task, page); }

    App& app;
    const Album album;
    int task = 0, page = 0; // the current ones, from 1; pages are counted in each task
    int pagesPlayed = 0;    // in all tasks
};

std::string PlayLesson(App& app, PlayWords& words) { return DiligentPlayer(app, words).Play(); }

const PlaySteps steps{{"finish-lesson",
                       "[PICTURES] - solves all pages of the open lesson, and saves pictures of them",
                       &PlayLesson}};

} // namespace
