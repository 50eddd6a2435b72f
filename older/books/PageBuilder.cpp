#include "older/books/PageBuilder.h"

#include "engine/base/Text.h"
#include "engine/device/Language.h"
#include "older/books/BookBuilder.h"
#include "older/books/GraphemeTextData.h"
#include "older/books/UIBookActivityImageReveal.h"

COMPONENT(CoverPageBuilder)
COMPONENT(TextPageBuilder)
COMPONENT(ScratchOffPageBuilder)

const Messages& PageBuilder::Handlers() const {
    static const Messages all{{"Turn", &PageBuilder::Turn}};
    return all;
}

void PageBuilder::Init(const Page& page, Ref<BookBuilder> bookBuilder) {
    shown = page;
    book = bookBuilder;
    pageBackground->color = page.PageColor;
}

void PageBuilder::Turn() { book->TurnFrom(*this); }

void CoverPageBuilder::Fields(Archive& archive) {
    PageBuilder::Fields(archive);
    EACH_FIELD(archive, picture, title, label);
}

void CoverPageBuilder::Init(const Page& page, Ref<BookBuilder> bookBuilder) {
    PageBuilder::Init(page, bookBuilder);
    title->text = page.RawChildText;
    label->SetActive(!page.RawChildText.empty());
    if (!page.illustration.empty())
        picture->sprite = Sprite(Resources::Load<Picture>(page.illustration).Shared());
}

void TextPageBuilder::Fields(Archive& archive) {
    PageBuilder::Fields(archive);
    EACH_FIELD(archive, grownupText, childText);
}

void TextPageBuilder::Init(const Page& page, Ref<BookBuilder> bookBuilder) {
    PageBuilder::Init(page, bookBuilder);
    grownupText->text = page.GrownupText;
    childText->text = Replace(GraphemeTextData::StripPhoneticSyntax(page.RawChildText), "/", "\n");
}

void TextPageBuilder::PointerClicked(const WorldPointer&) { Book()->TapText(ShownPage()); }

std::optional<Rect> TextPageBuilder::FindCharacter(const std::string& character) const {
    const std::string text = Replace(childText->text, "\n", ""); // CharacterBounds doesn't count line breaks
    const size_t byteIndex = text.find(character);
    if (character.empty() || byteIndex == std::string::npos) return {};
    const size_t characterIndex = Language::CodePoints(text.substr(0, byteIndex)).size();
    const Rect bounds = childText->CharacterBounds(characterIndex);
    const Affine toWorld = childText->GetObject()->ToWorld();
    const Vector2 from = toWorld(bounds.Position()), to = toWorld(bounds.Position() + bounds.Size());
    return Rect{from.x, from.y, to.x - from.x, to.y - from.y};
}

void ScratchOffPageBuilder::Fields(Archive& archive) {
    PageBuilder::Fields(archive);
    EACH_FIELD(archive, nextPage);
}

void ScratchOffPageBuilder::Init(const Page& page, Ref<BookBuilder> bookBuilder) {
    PageBuilder::Init(page, bookBuilder);
    nextPage->color = page.PageColor;
    GetObject()->GetBelow<UIBookActivityImageReveal>()->BackgroundImage()->sprite =
        Sprite(Resources::Load<Picture>(page.illustration).Shared());
}
