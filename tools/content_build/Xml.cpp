#include "tools/content_build/Xml.h"
#include "engine/base/XmlFault.h"
#include "tools/content_build/Job.h"

pugi::xml_document ParseDocument(const std::filesystem::path& file, const std::string& text) {
    pugi::xml_document document;
    const auto result = document.load_buffer(text.data(), text.size());
    if (!result) {
        const XmlFault fault = XmlFault::Find(text, result);
        throw Broken(file, text, fault.offset, fault.message);
    }
    return document;
}
