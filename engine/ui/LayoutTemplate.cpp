#include "engine/ui/LayoutTemplate.h"

#include "engine/base/Text.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

#include <fmt/core.h>

CONTROL(Element)
CONTROL(Label)
CONTROL(Button)
CONTROL(Image)

namespace {
// <Template layout="Layouts/Components/Dialog"/>
class TemplateTag : public TemplateContainer {
public:
    void Fields(Archive& archive) override {
        Element::Fields(archive);
        Asset<LayoutTemplate> layout;
        EACH_FIELD(archive, layout);
        if (layout) layout->AddTo(*this);
    }
};
// Reports the errors in a tag, or ignores them.
class TagReader : public XmlReader {
public:
    TagReader(const XmlElement& xml, const std::string& file, bool reportsErrors_)
        : XmlReader(xml, file), reportsErrors(reportsErrors_) {}
    void Report(const std::string& message) override {
        if (reportsErrors) XmlReader::Report(message);
    }

private:
    const bool reportsErrors;
};

const ElementKinds templateTag("Template", []() -> Held<Element> { return Make<TemplateTag>(); });
} // namespace

LayoutTemplate::LayoutTemplate(const XmlElement& root_, std::string_view file_)
    : file(Intern(file_)), root(ReadTag(root_)) {}

LayoutTemplate::Tag LayoutTemplate::ReadTag(const XmlElement& element) const {
    if (auto text = Trim(element.text); !text.empty())
        ReportContentError(*file, element.line, fmt::format("'{}' isn't in an attribute", text));
    Tag tag{.xml = element};
    tag.xml.children.clear();
    for (auto& child : element.children) tag.children.push_back(ReadTag(child));
    return tag;
}

Ref<Element> LayoutTemplate::AddTo(Element& parent) const { return Add(root, parent); }

Ref<Element> LayoutTemplate::Add(const Tag& tag, Element& parent) const {
    Held<Element> element = ElementKinds::New(tag.xml.name);
    const bool isKnown = bool(element);
    // The first copy reports the tag's errors. All later ones would only repeat them.
    const bool isFirstCopy = !tag.hasCopies;
    tag.hasCopies = true;
    if (!isKnown) {
        if (isFirstCopy)
            ReportContentError(*file, tag.xml.line, "there is no element '" + tag.xml.name + "'");
        element = Make<Element>(); // so that the elements in it are still shown
    }

    const bool reportsErrors = isFirstCopy && isKnown; // an unknown element may have any attribute
    TagReader reader(tag.xml, *file, reportsErrors);
    reader.Record([&] { element->Fields(reader); });
    element->layoutFile = file;
    element->layoutLine = tag.xml.line;
    for (const Tag& child : tag.children) Add(child, element->ContentElement());
    parent.Add(element);
    return element;
}

Held<TemplateContainer> LayoutTemplate::Instantiate() const {
    auto container = Make<TemplateContainer>();
    container->layoutFile = file;
    container->layoutLine = root.xml.line;
    AddTo(*container);
    return container;
}

std::shared_ptr<LayoutTemplate> AssetKind<LayoutTemplate>::Load(const ResourceFile& file) {
    auto root = ParseXml(file.Text(), file.path);
    return root ? std::make_shared<LayoutTemplate>(*root, file.path) : nullptr;
}
