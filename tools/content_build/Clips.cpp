#include "tools/content_build/Clips.h"

namespace fs = std::filesystem;

bool Clips::Has(const std::string& path) {
    const fs::path folder = fs::path(path).parent_path();
    if (found.insert(folder.string()).second && exists(content / folder))
        for (auto& entry : fs::directory_iterator(content / folder)) {
            found.insert((folder / entry.path().stem()).string());
            if (entry.path().extension() == ".voices")
                EachLine(entry.path(), job.Read(entry.path()),
                         [&](auto name, auto) { found.insert((folder / name).string()); });
        }
    return found.contains(path);
}
