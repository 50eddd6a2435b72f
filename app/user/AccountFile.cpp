#include "app/user/AccountFile.h"

#include "app/base/LogUtil.h"
#include "app/user/UserManager.h"
#include "engine/base/Clock.h"
#include "engine/base/Json.h"
#include "engine/store/Files.h"

#include <algorithm>

static constexpr auto Name = "UserData.json";

std::filesystem::path AccountFile::Path() { return Files::DataFolder() / Name; }

// --- Loading ---

std::optional<GrownupModel> AccountFile::Load() {
    std::error_code error;
    if (!exists(Path(), error) && !error) return std::nullopt;
    try {
        return FromJson<GrownupModel>(Files::Read(Path()), Nulls::Skip);
    } catch (const std::exception& failure) {
        const auto aside =
            Files::DataFolder() / fmt::format("UserData.unreadable-{}.json", Clock::UnixSeconds());
        rename(Path(), aside, error);
        LogUtil::Error(fmt::format("Failed to load user data: {}; it is kept as {}", failure.what(),
                                   error ? Path().string() : aside.string()),
                       LogContext::UserData);
        return std::nullopt;
    }
}

// --- Saving ---

AccountFile::AccountFile() : file(Name, [] { return ToJson(Users().Grownup()); }, &ReportTrouble) {}

bool AccountFile::Save() {
    file.Change();
    SavedFile::SaveAll();
    return !file.HasTrouble();
}

Task<> AccountFile::ReportEndOfTrouble() {
    co_await Until([] { return !I().file.HasTrouble(); });
    TroubleOver();
}

void AccountFile::ReportTrouble(const std::exception& error) {
    const auto* ofDisk = dynamic_cast<const FileError*>(&error);
    if (ofDisk) (ofDisk->IsDiskFull() ? DiskFull : FolderClosed)();
    LogUtil::Error(ofDisk && ofDisk->IsDiskFull() ? "Disk full, cannot save user data."
                                                  : fmt::format("Error saving user data: {}", error.what()));
    ReportEndOfTrouble().Forget();
}
