#include "tools/content_build/Script.h"
#include "engine/base/Text.h"
#include "tools/content_build/Job.h"
#include "tools/content_build/Recording.h"
#include "tools/content_build/Sound.h"
#include "tools/content_build/Xml.h"
#include <fmt/format.h>
#include <pugixml.hpp>
#include <stdexcept>

Script::Script(Job& job) {
    const std::string text = job.Read(job.source);
    const pugi::xml_document document = ParseDocument(job.source, text);
    for (auto say : document.document_element().children("say")) {
        try {
            const Sound said = Spoken(job, Trim(say.text().get()));
            const double pause = say.attribute("after").as_double(0.4);
            const double begin = say.attribute("at").as_double(Seconds() + pause);
            if (begin < Seconds())
                throw std::invalid_argument(fmt::format("the line before it lasts until {:.2f}", Seconds()));
            const std::string unnamed = std::to_string(say.offset_debug());
            Add(say.attribute("id").as_string(unnamed.c_str()), begin, begin + said.Seconds(),
                say.attribute("by").value());
            speech.samples.resize(size_t(begin * speech.rate)); // adds silence until the line begins
            speech.samples.insert(speech.samples.end(), said.samples.begin(), said.samples.end());
        } catch (const std::invalid_argument& error) {
            throw Broken(job.source, text, size_t(say.offset_debug()), error.what());
        }
    }
}

void EachSaid(Job& job, const std::function<void(std::string_view)>& onText) {
    const pugi::xml_document document = ParseDocument(job.source, job.Read(job.source));
    for (auto say : document.document_element().children("say")) onText(Trim(say.text().get()));
}
