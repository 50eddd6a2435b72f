// PageBuilder: shows a page of a BookBuilder, each kind in its own way. A tap on its corner, or on a cover,
// turns it.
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

    Ref<CanvasImage> pageBackground; // takes the page's colour
    Page shown;
    Ref<BookBuilder> book;
};

// With a title and a picture; on the back with the one that stands in its template.
class CoverPageBuilder : public PageBuilder {
public:
    void Init(const Page& page, Ref<BookBuilder> bookBuilder) override;
    void Fields(Archive& archive) override;

private:
    Ref<CanvasImage> picture;
    Ref<CanvasText> title;
    Ref<Object> label; // below the title
};

class TextPageBuilder : public PageBuilder, public PointerHandler {
public:
    void Init(const Page& page, Ref<BookBuilder> bookBuilder) override;
    Ref<CanvasText> ChildText() const { return childText; }
    // Where the first of these characters stands on the screen's canvas, in the world; or nowhere.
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
    Ref<CanvasImage> nextPage; // where its corner curls up
};
