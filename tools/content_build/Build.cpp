#include "tools/content_build/Build.h"
#include "tools/content_build/Job.h"
#include "tools/content_build/Picture.h"
#include <atomic>
#include <fmt/format.h>
#include <fstream>
#include <mutex>
#include <nlohmann/json.hpp>
#include <pugixml.hpp>
#include <thread>
#include <vector>

namespace fs = std::filesystem;

namespace {

void Copy(Job& job) { job.Write(job.Read(job.source)); }

void CopyXml(Job& job) {
    std::string text = job.Read(job.source);
    auto result = pugi::xml_document().load_buffer(text.data(), text.size());
    if (!result) throw Broken(job.source, text, size_t(result.offset), result.description());
    job.Write(text);
}

void CopyJson(Job& job) {
    std::string text = job.Read(job.source);
    try {
        (void)nlohmann::json::parse(text);
    } catch (const nlohmann::json::parse_error& error) {
        throw Broken(job.source, text, error.byte, error.what());
    }
    job.Write(text);
}

struct Kind {
    std::string_view source;  // its ending
    std::string_view product; // its ending; without one, the sources are notes for people
    void (*make)(Job&);
};

// All kinds of sources. To add one, or a check, write a function and name it here.
constexpr Kind kinds[] = {
    {".svg", ".png", DrawPicture}, {".xml", ".xml", CopyXml}, {".json", ".json", CopyJson},
    {".css", ".css", Copy},        {".txt", ".txt", Copy},    {".png", ".png", Copy},
    {".jpg", ".jpg", Copy},        {".ogg", ".ogg", Copy},    {".wav", ".wav", Copy},
    {".mp4", ".mp4", Copy},        {".md", "", nullptr},
};

bool AreUnchanged(const Inputs& inputs) {
    return std::ranges::all_of(inputs, [](auto& input) {
        std::error_code isMissing;
        return fs::last_write_time(input.first, isMissing).time_since_epoch().count() == input.second;
    });
}

// The jobs for all files below a folder, by their product.
std::map<std::string, Job> Plan(const fs::path& sources, const fs::path& products) {
    std::map<std::string, Job> jobs;
    for (auto& entry : fs::recursive_directory_iterator(sources)) {
        const fs::path& source = entry.path();
        bool isHidden = source.filename().string().starts_with('.');
        if (!entry.is_regular_file() || isHidden) continue;
        auto kind = std::ranges::find(kinds, source.extension().string(), &Kind::source);
        if (kind == std::end(kinds)) throw Broken(source, "this kind of file has no use in the content");
        auto path = source.lexically_relative(sources);
        bool isPart = std::ranges::find(path, "Shapes") != path.end();
        if (!kind->make || isPart) continue;

        auto product = (products / path).replace_extension(kind->product);
        auto [other, isNew] = jobs.try_emplace(product.string(), Job{source, product, kind->make, {}});
        if (!isNew)
            throw Broken(source, fmt::format("gives the same file as {}", other->second.source.string()));
    }
    return jobs;
}

} // namespace

bool BuildContent(const fs::path& sources, const fs::path& products) {
    // What each product was made from the last time.
    const fs::path recordFile = products.string() + ".made";
    std::map<std::string, Inputs> record;
    if (auto json = nlohmann::json::parse(std::ifstream(recordFile), nullptr, false); json.is_object())
        json.get_to(record);

    auto jobs = Plan(sources, products);
    size_t removed = std::erase_if(record, [&](auto& made) {
        if (jobs.contains(made.first)) return false;
        std::error_code isUsed;
        for (fs::path path = made.first; path != products && fs::remove(path, isUsed);)
            path = path.parent_path();
        return true;
    });

    std::vector<Job*> changed;
    for (auto& [product, job] : jobs) {
        auto made = record.find(product);
        if (made != record.end() && made->second.contains(job.source) && AreUnchanged(made->second) &&
            fs::exists(product))
            continue;
        record.erase(product);
        fs::create_directories(job.product.parent_path());
        changed.push_back(&job);
    }

    std::atomic<size_t> next = 0;
    std::mutex mutex;
    size_t broken = 0;
    auto work = [&] {
        for (size_t i; (i = next++) < changed.size();) {
            Job& job = *changed[i];
            std::string error;
            try {
                job.DependOn("/proc/self/exe"); // another program may make other things
                job.make(job);
            } catch (const std::exception& thrown) {
                error = thrown.what();
                fs::remove(job.product);
            }
            std::scoped_lock lock(mutex);
            if (error.empty()) {
                record[job.product] = job.inputs;
            } else {
                ++broken;
                fmt::print(stderr, "{}\n", error);
            }
        }
    };
    std::vector<std::jthread> workers(std::min<size_t>(changed.size(), std::thread::hardware_concurrency()));
    for (auto& worker : workers) worker = std::jthread(work);
    workers.clear();

    std::ofstream(recordFile) << nlohmann::json(record);
    if (!changed.empty() || removed > 0)
        fmt::print("Content: {} made, {} removed, {} broken\n", changed.size() - broken, removed, broken);
    return broken == 0;
}
