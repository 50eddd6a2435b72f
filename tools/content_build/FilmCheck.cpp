#include "tools/content_build/FilmCheck.h"
#include "tools/content_build/Job.h"
#include "tools/content_build/Xml.h"
#include <fmt/format.h>
#include <pugixml.hpp>
#include <set>
#include <string>

void CheckNames(Job& film) {
    const std::string text = film.Read(film.source);
    const pugi::xml_document document = ParseDocument(film.source, text);
    std::set<std::string> lines;
    for (auto say : document.document_element().children("say")) lines.insert(say.attribute("id").value());
    lines.erase("");
    const auto shape = document.find_node([&](const pugi::xml_node& node) {
        return node.name() != std::string_view("say") && lines.contains(node.attribute("id").value());
    });
    if (shape)
        throw Broken(film.source, text, size_t(shape.offset_debug()),
                     fmt::format("\"{}\" is a spoken line; a shape needs another name",
                                 shape.attribute("id").value()));
}
