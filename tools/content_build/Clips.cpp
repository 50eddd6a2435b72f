#include "tools/content_build/Clips.h"

namespace fs = std::filesystem;

bool Clips::Has(const std::string& path) {
    const fs::path folder = fs::path(path).parent_path();
    // A folder is searched when somebody asks for the first clip in it.
    const bool isNewFolder = known.insert(folder.string()).second;
    if (isNewFolder && exists(content / folder)) {
        for (auto& entry : fs::directory_iterator(content / folder)) {
            const fs::path& file = entry.path();
            known.insert((folder / file.stem()).string());
            if (file.extension() != ".voices") continue; // the build makes a clip from each line of a table
            EachLine(file, job.Read(file), [&](auto name, auto) { known.insert((folder / name).string()); });
        }
    }
    return known.contains(path);
}
