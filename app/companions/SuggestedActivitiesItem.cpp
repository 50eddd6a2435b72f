#include "app/companions/SuggestedActivitiesItem.h"

#include "app/base/ChildDataHelpers.h"
#include "app/companions/SuggestedActivitiesUtil.h"
#include "app/media/StarLanding.h"
#include "app/qvui/ElementExtensions.h"
#include "app/qvui/events/SuggestedActivitiesEvents.h"
#include "app/user/ChildModel.h"
#include "engine/ui/InlineStyle.h"
#include "engine/ui/LayoutTemplate.h"

using Type = SuggestedActivityType;
using Motion = UIElementTweenExtensions;

static constexpr float AnimBounceHeight = -30; // in points
static constexpr double AnimDuration = 0.2;    // in seconds

Held<SuggestedActivitiesItem> SuggestedActivitiesItem::Instantiate(const Ref<Element>& row) {
    Resources::Load<LayoutTemplate>("Layouts/Components/SuggestedActivityItem")->AddTo(*row);
    return Make<SuggestedActivitiesItem>(row->Child(row->ChildCount() - 1));
}

static bool IsDark(Color color) { return 0.3f * color.r + 0.59f * color.g + 0.11f * color.b < 0.5f; }

void SuggestedActivitiesItem::RegisterButtonCallbacks() {
    TappableView::RegisterButtonCallbacks();
    TopElement->Q("Title")->On<GeometryChanged>(*this, [this](GeometryChanged&) { FillDescription(); });
}

void SuggestedActivitiesItem::SetData(const IndexedSuggestedActivity& activity, const ChildModel& child,
                                      const Asset<BookDataObjectSO>& fallbackBook) {
    using Util = SuggestedActivitiesUtil;
    shownActivity = activity;
    const SuggestedActivityInfo& info = shownActivity.activityInfo;
    TopElement->Q("Star")->SetDisplayed(shownActivity.isCompleted);
    TopElement->Q<Label>("Title")->SetText(
        Util::GetSuggestedActivityTitle(info, shownActivity.derivedTaskType));
    const auto personalize = [&](const std::string& text) {
        return ChildDataHelpers::InsertChildData(text, child.childsName, child.childsGender);
    };
    fullDescription = personalize(Util::GetSuggestedActivityDescription(info));
    shortDescription = personalize(Util::GetSuggestedActivityShortDescription(info));
    FillDescription();
    const Color color = Util::GetSuggestedActivityCardColor(info, shownActivity.derivedTaskType);
    TopElement->Q("Card")->Style().backgroundColor = color;
    TopElement->SetClass("activity-item--light-bg", !IsDark(color));
    ShowPreview(fallbackBook);
}

// A two-line title leaves room only for the short description.
void SuggestedActivitiesItem::FillDescription() {
    const auto title = TopElement->Q("Title");
    const float lineHeight = 1.2f * title->Resolved().text.fontSize;
    const bool hasTwoLines = title->Box().height > 1.5f * lineHeight;
    const std::string& text = hasTwoLines ? shortDescription : fullDescription;
    auto label = TopElement->Q<Label>("Description");
    label->SetText(text);
    label->SetDisplayed(!text.empty());
}

void SuggestedActivitiesItem::ShowElementsFor(SuggestedActivityType type) {
    TopElement->Q("BookDisplay")->SetDisplayed(type == Type::Book);
    TopElement->Q("GameContainer")->SetDisplayed(type == Type::Game);
    TopElement->Q("Picture")->SetDisplayed(type == Type::Printable || type == Type::Task);
    TopElement->Q("AtHome")->SetDisplayed(type == Type::Find);
    TopElement->Q("PlayIcon")->SetDisplayed(type != Type::Printable && type != Type::Find);
    TopElement->Q("DownloadIcon")->SetDisplayed(type == Type::Printable);
}

void SuggestedActivitiesItem::ShowPreview(const Asset<BookDataObjectSO>& fallbackBook) {
    const SuggestedActivityInfo& info = shownActivity.activityInfo;
    ShowElementsFor(info.suggestedActivityType);
    auto picture = TopElement->Q("Picture");
    switch (info.suggestedActivityType) {
    case Type::Book:
        return ShowBook(info.bookDataObjectSO ? *info.bookDataObjectSO : *fallbackBook);
    case Type::Game:
        game = GameCardView::Instantiate(info.minigameDataObjectSO->minigameType,
                                         TopElement->Q("GameContainer"));
        return ShowAnimation();
    case Type::Printable: // a game to print
        picture->Style().backgroundImage =
            Resources::Load<Picture>(info.minigameDataObjectSO->gameIconSprite);
        return;
    case Type::Task:
        picture->Style().backgroundImage = shownActivity.taskIconSprite;
        return;
    case Type::Find: // something to do at home
        if (info.picture)
            TopElement->Q("AtHome")->Style().backgroundImage = info.picture;
        else if (info.soundFileType != SoundFileType::None)
            ShowSound();
    }
}

void SuggestedActivitiesItem::ShowBook(const BookDataObjectSO& book) {
    TopElement->AddClass(BookColors::ConvertCoverColorEnumToCellClassName(book.bookContents->coverColor));
    TopElement->Q("BookCover")->Style().backgroundImage =
        Resources::Load<Picture>(book.GetCoverSpriteResourcePath());
}

// A tap anywhere on the card plays the sound, so the sound button ignores taps.
void SuggestedActivitiesItem::ShowSound() {
    sound = ButtonSound::Instantiate();
    sound->SetButtonStyles(shownActivity.activityInfo.soundFileType);
    sound->Top()->SetTakesHitsInTree(false);
    auto lens = TopElement->Q("AtHome"); // the round picture for activities to do at home
    lens->AddClass("activity-item__lens--sound");
    lens->Add(sound->Top());
}

void SuggestedActivitiesItem::OnTapped(const PointerUp&) {
    if (!IsInteractable) return;
    using Events = SuggestedActivitiesEvents;
    const SuggestedActivityInfo& info = shownActivity.activityInfo;
    const int index = shownActivity.activityIndex;
    Events::CardTapped(info.suggestedActivityType);
    switch (info.suggestedActivityType) {
    case Type::Book: {
        constexpr int AnyBook = 0; // opens the shelf, where the child picks a book
        const int book = info.bookDataObjectSO ? info.bookDataObjectSO->id : AnyBook;
        return Events::ClickedSuggestedActivityBookButton(index, book);
    }
    case Type::Printable:
        return Events::ClickedSuggestedActivityPrintableButton(index,
                                                               info.minigameDataObjectSO->analyticsTitle);
    case Type::Game:
        return Events::ClickedSuggestedActivityGameButton(index, info.minigameDataObjectSO->analyticsTitle);
    case Type::Task:
        return Events::ClickedSuggestedActivityTaskButton(index, info.lessonIndex, info.taskIndex);
    case Type::Find:
        Events::SayActivity(info.activityDescription);
        if (info.soundFileType != SoundFileType::None) Events::PlayOneShot(info.soundFileType);
    }
}

void SuggestedActivitiesItem::ShowAnimation() {
    if (game) game->Show();
}

void SuggestedActivitiesItem::HideAnimation() {
    if (game) game->Hide();
}

void SuggestedActivitiesItem::Bounce(double delay) {
    Sequence()
        .Wait(delay)
        .Then(Motion::TweenTranslate(Top(), {0, AnimBounceHeight}, AnimDuration).SetEase(Ease::OutQuad))
        .Then(Motion::TweenTranslate(Top(), {}, AnimDuration).SetEase(Ease::InQuad))
        .SetOwner(*this);
}

Tween SuggestedActivitiesItem::AnimateCompletedStar(std::function<void()> onLanding) {
    auto star = TopElement->Q("Star");
    star->SetDisplayed(true);
    return StarLanding::Play(star, 1.6, std::move(onLanding)).SetOwner(*this);
}
