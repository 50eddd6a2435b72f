// BookTableAnimationManager: shows the closed book on its table, and opens and closes it. The pages are
// visible as soon as the cover lifts.
//
// The open book is as wide as the screen. Everything with its shape is designed for pages that are 1 unit
// wide and 1 unit high.
#pragma once

#include "engine/draw/Camera.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/draw/TextRenderer.h"
#include "engine/motion/Animator.h"
#include "engine/scene/Script.h"

class BookTableAnimationManager : public Script {
public:
    void SetupBook(Color coverColor, const Sprite& coverSprite, const std::string& bookTitle, bool isCoRead);
    void FitScreen(); // call this when the screen has changed
    // The color of a page's paper, and what's printed on it.
    struct Page {
        Color color;
        std::shared_ptr<Texture> print;
    };
    // The end of these animations raises BookEvents::OnBookOpened or OnBookClosed.
    void Open(const Page& left, const Page& right);
    void Close(const Page& left, const Page& right, bool toFrontCover);

    void SwitchToCover(bool frontCover); // at once; the back cover is the front one mirrored
    void FlipToFront() { SwitchToCover(/*frontCover*/ true); }
    void ShowTable() { tableRoot->SetActive(true); }
    void HideTable() { tableRoot->SetActive(false); }

    void Fields(Archive& archive) override;

private:
    void Created() override;
    void FitTitle();
    void ShowPages(const Page& left, const Page& right, bool isMirrored);

    Ref<Camera> camera;
    Ref<Animator> bookAnimator; // has the states Open and Close
    std::vector<Ref<Object>> frontCoverContents, backCoverContents;
    Ref<Object> tableRoot, bookRoot, coReadTag;
    Ref<Object> bookShape;    // scaled to the size of a page
    Ref<Object> coverArtwork; // undoes bookShape's scaling for the artwork on the cover
    Ref<SpriteRenderer> bookBodyColorRenderer, coverColorRenderer, coverImageRenderer;
    Ref<SpriteRenderer> insidePageLeftColorRenderer, insidePageRightColorRenderer;
    Ref<SpriteRenderer> insidePageLeftPrint, insidePageRightPrint;
    Ref<SpriteRenderer> coverTitleLabel;
    Ref<TextRenderer> coverTitleText;
};
