#include "app/books/BookTableAnimationManager.h"

#include "app/qvui/events/BookEvents.h"

COMPONENT(BookTableAnimationManager)

void BookTableAnimationManager::Fields(Archive& archive) {
    EACH_FIELD(archive, camera, bookAnimator, frontCoverContents, backCoverContents, tableRoot, bookRoot,
               bookShape, coverArtwork, bookBodyColorRenderer, coverColorRenderer, coverImageRenderer,
               coverTitleLabel, coverTitleText, insidePageLeftColorRenderer, insidePageRightColorRenderer,
               insidePageLeftPrint, insidePageRightPrint, coReadTag);
}

void BookTableAnimationManager::Created() {
    BookEvents::ShowTableHideBookPages.Add(*this, [this] { ShowTable(); });
    BookEvents::ShowBookPagesHideTable.Add(*this, [this] { HideTable(); });
}

void BookTableAnimationManager::SetupBook(Color coverColor, const Sprite& coverSprite,
                                          const std::string& bookTitle, bool isCoRead) {
    FitScreen();
    bookBodyColorRenderer->color = coverColor;
    coverColorRenderer->color = coverColor;
    coverImageRenderer->sprite = coverSprite;
    coverTitleText->text = bookTitle;
    FitTitle();
    coReadTag->SetActive(isCoRead);
    // The cover and its label would be black until their textures have loaded, so this waits for them.
    for (auto& part : {coverColorRenderer, coverTitleLabel}) part->sprite.texture->Finish();
}

// Long titles are smaller and can take up two lines.
void BookTableAnimationManager::FitTitle() {
    static constexpr float MinSize = 0.3f;
    const float maxHeight = coverTitleLabel->Bounds().height * 0.95f;
    while (coverTitleText->Bounds().height > maxHeight && coverTitleText->style.size > MinSize)
        coverTitleText->style.size *= 0.95f;
}

// The artwork keeps its size, unless the window is so narrow that the cover has no room for it.
void BookTableAnimationManager::FitScreen() {
    constexpr float artworkWidth = 6.6f;
    const float height = 2 * camera->halfHeight, width = camera->Aspect() * height / 2;
    bookShape->localScale = {width, height, 1};
    const float artworkScale = std::min(1.f, width / artworkWidth);
    coverArtwork->localScale = {artworkScale / width, artworkScale / height, 1};
}

void BookTableAnimationManager::SwitchToCover(bool frontCover) {
    bookRoot->localScale = {frontCover ? 1.f : -1.f, 1, 1};
    for (auto& object : frontCoverContents) object->SetActive(frontCover);
    for (auto& object : backCoverContents) object->SetActive(!frontCover);
}

void BookTableAnimationManager::Open(const Page& left, const Page& right) {
    ShowPages(left, right, /*isMirrored*/ false);
    bookAnimator->Play("Open");
    BookEvents::OnBookOpeningStarted();
}

// The animation ends with the front cover on top. To end with the back cover, the whole book is mirrored.
void BookTableAnimationManager::Close(const Page& left, const Page& right, bool toFrontCover) {
    SwitchToCover(toFrontCover);
    if (toFrontCover)
        ShowPages(left, right, /*isMirrored*/ false);
    else
        ShowPages(right, left, /*isMirrored*/ true);
    bookAnimator->Play("Close");
    BookEvents::OnBookClosingStarted();
}

void BookTableAnimationManager::ShowPages(const Page& left, const Page& right, bool isMirrored) {
    insidePageLeftColorRenderer->color = left.color;
    insidePageRightColorRenderer->color = right.color;
    insidePageLeftPrint->sprite = Sprite(left.print);
    insidePageRightPrint->sprite = Sprite(right.print);
    // If the book is mirrored, its pages are mirrored again so that they can be read. The left page is on the
    // back of the cover, which shows everything mirrored, too.
    const float readableScale = isMirrored ? -1 : 1;
    insidePageLeftPrint->GetObject()->localScale.x = -readableScale;
    insidePageRightPrint->GetObject()->localScale.x = readableScale;
}
