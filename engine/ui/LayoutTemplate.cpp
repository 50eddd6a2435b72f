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
    TagReader(const XmlElement& attributes, const std::string& file, bool tells_)
        : XmlReader(attributes, file), tells(tells_) {}
    void Report(const std::string& message) override {
        if (tells) XmlReader::Report(message);
    }

private:
    const bool tells;
};

const ElementKinds templateTag("Template", []() -> Held<Element> { return Make<TemplateTag>(); });
} // namespace

LayoutTemplate::LayoutTemplate(const XmlElement& root, std::string_view f)
    : file(Intern(f)), root(Prepare(root)) {}

LayoutTemplate::Tag LayoutTemplate::Prepare(const XmlElement& element) const {
    if (auto text = Trim(element.text); !text.empty())
        ReportContentError(*file, element.line, fmt::format("'{}' isn't in an attribute", text));
    Tag tag{.attributes = element};
    tag.attributes.children.clear();
    for (auto& child : element.children) tag.children.push_back(Prepare(child));
    return tag;
}

Ref<Element> LayoutTemplate::AddTo(Element& parent) const { return Add(root, parent); }

Ref<Element> LayoutTemplate::Add(const Tag& tag, Element& parent) const {
    Held<Element> element = ElementKinds::New(tag.attributes.name);
    const bool isKnown = bool(element), isNew = !std::exchange(tag.isChecked, true);
    if (!isKnown) {
        if (isNew)
            ReportContentError(*file, tag.attributes.line,
                               "there is no element '" + tag.attributes.name + "'");
        element = Make<Element>(); // so the elements in it are still shown
    }
    TagReader reader(tag.attributes, *file, isKnown && isNew);
    reader.Record([&] { element->Fields(reader); });
    element->layout = file;
    element->line = tag.attributes.line;
    for (const Tag& child : tag.children) Add(child, element->Inside());
    parent.Add(element);
    return element;
}

Held<TemplateContainer> LayoutTemplate::Instantiate() const {
    auto container = Make<TemplateContainer>();
    container->layout = file;
    container->line = root.attributes.line;
    AddTo(*container);
    return container;
}

std::shared_ptr<LayoutTemplate> AssetKind<LayoutTemplate>::Load(const ResourceFile& file) {
    auto root = ParseXml(file.Text(), file.path);
    return root ? std::make_shared<LayoutTemplate>(*root, file.path) : nullptr;
}
