#include "tools/content_build/JobList.h"
#include "tools/content_build/Curriculum.h"
#include "tools/content_build/SourceKind.h"
#include <algorithm>
#include <fmt/format.h>
#include <fnmatch.h>

namespace fs = std::filesystem;

JobList::JobList(const std::vector<fs::path>& folders, const fs::path& products,
                 void (*onError)(const Broken&))
    : reportError(onError) {
    for (const fs::path& folder : folders) AddFolder(folder, products);
    jobs.merge(textJobs); // files take precedence over texts that make the same product
}

void JobList::AddFolder(const fs::path& sources, const fs::path& products) {
    for (auto& entry : fs::recursive_directory_iterator(sources)) {
        const fs::path& source = entry.path();
        const fs::path path = source.lexically_relative(sources);
        const bool isHidden = source.filename().string().starts_with('.');
        if (!entry.is_regular_file() || isHidden) continue;

        // Other sources use these files, so they don't become products themselves. Some are templates,
        // though, from which a kind with `each` makes several products.
        const bool isShape = std::ranges::find(path, "Shapes") != path.end();
        const bool isRecording = *path.begin() == "Recordings";
        const bool isPart = isShape || isRecording;
        bool isKnown = isPart;
        for (const SourceKind& kind : SourceKind::All()) {
            const bool matches = fnmatch(kind.source, path.c_str(), 0) == 0;
            if (!matches || (isPart && !kind.each)) continue;
            isKnown = true;
            const bool isExtension = kind.product.starts_with('.');
            if (kind.each)
                AddTexts({source, products / path, kind.make}, kind, products);
            else if (kind.make && isExtension)
                Add(jobs, {source, (products / path).replace_extension(kind.product), kind.make});
            else if (kind.make)
                Add(jobs, {source, products / kind.product, kind.make});
        }
        if (!isKnown) throw Broken(source, "this kind of file has no use in the content");
    }
}

void JobList::Add(std::map<std::string, Job>& jobsByProduct, const Job& job) {
    const auto [entry, isNew] = jobsByProduct.try_emplace(job.product, job);
    const Job& other = entry->second;
    const bool isSameText = !job.text.empty() && job.text == other.text;
    if (isNew || isSameText) return;
    ReportDuplicateBookId(job.source, other.source); // a clearer error, if both are books
    throw Broken(job.source,
                 fmt::format("makes {}, as does {}", job.product.filename().string(), other.source.string()));
}

void JobList::AddTexts(Job job, const SourceKind& kind, const fs::path& products) {
    // `kind.product` is an extension, or a path in which the star stands for the text's name.
    const size_t star = kind.product.find('*');
    const fs::path folder = job.product.parent_path();
    const auto add = [&](std::string_view name, std::string_view text) {
        if (star == kind.product.npos)
            job.product = folder / fmt::format("{}{}", name, kind.product);
        else
            job.product = products / std::string(kind.product).replace(star, 1, name);
        job.text = text;
        Add(textJobs, job);
    };
    try {
        // A separate job reads the file, because each product depends on its own text, not on the whole file.
        const std::string content = Job().Read(job.source);
        kind.each(job.source, content, add);
    } catch (const Broken& broken) { reportError(broken); }
}
