// PageBuilder: shows a page of a BookBuilder; each kind of page has its own subclass. Tapping the corner, or
// a cover, turns the page.
#pragma once

#include "engine/canvas/CanvasImage.h"
#include "engine/canvas/CanvasText.h"
#include "engine/input/PointerHandler.h"
#include "engine/scene/Script.h"
#include "older/books/Page.h"

class BookBuilder;

class PageBuilder : public Script {
public:
    virtual void Init(const Page& page, Ref<BookBuilder> bookBuilder);
    const Page& ShownPage() const { return shown; }

    const Messages& Handlers() const override;
    void Fields(Archive& archive) override { EACH_FIELD(archive, pageBackground); }

protected:
    const Ref<BookBuilder>& Book() const { return book; }

private:
    void Turn();

    Ref<CanvasImage> pageBackground; // gets the page's color
    Page shown;
    Ref<BookBuilder> book;
};

// Shows a title and a picture. The back cover keeps the picture from its template.
class CoverPageBuilder : public PageBuilder {
public:
    void Init(const Page& page, Ref<BookBuilder> bookBuilder) override;
    void Fields(Archive& archive) override;

private:
    Ref<CanvasImage> picture;
    Ref<CanvasText> title;
    Ref<Object> label; // the plate behind the title
};

class TextPageBuilder : public PageBuilder, public PointerHandler {
public:
    void Init(const Page& page, Ref<BookBuilder> bookBuilder) override;
    Ref<CanvasText> ChildText() const { return childText; }
    // The box around the first occurrence of the character, in world coordinates. Empty if the text doesn't
    // contain it.
    std::optional<Rect> FindCharacter(const std::string& character) const;

    void Fields(Archive& archive) override;

private:
    void PointerClicked(const WorldPointer&) override;

    Ref<CanvasText> grownupText, childText;
};

class ScratchOffPageBuilder : public PageBuilder {
public:
    void Init(const Page& page, Ref<BookBuilder> bookBuilder) override;
    void Fields(Archive& archive) override;

private:
    Ref<CanvasImage> nextPage; // shown where the corner curls up
};
