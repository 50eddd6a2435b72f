#include "app/user/AccountFile.h"

#include "app/base/LogUtil.h"
#include "app/user/UserManager.h"
#include "engine/base/Clock.h"
#include "engine/base/Json.h"
#include "engine/store/Files.h"

static constexpr auto Name = "UserData.json";

std::filesystem::path AccountFile::Path() { return Files::DataFolder() / Name; }

// --- Loading ---

std::optional<GrownupModel> AccountFile::Load() {
    std::error_code error;
    const bool isMissing = !exists(Path(), error) && !error;
    if (isMissing) return std::nullopt;
    try {
        return FromJson<GrownupModel>(Files::Read(Path()), Nulls::Skip);
    } catch (const std::exception& failure) {
        const auto newPath =
            Files::DataFolder() / fmt::format("UserData.unreadable-{}.json", Clock::UnixSeconds());
        rename(Path(), newPath, error);
        const std::string keptAs = error ? Path().string() : newPath.string();
        LogUtil::Error(fmt::format("Failed to load user data: {}; it is kept as {}", failure.what(), keptAs),
                       LogContext::UserData);
        return std::nullopt;
    }
}

// --- Saving ---

AccountFile::AccountFile() : file(Name, [] { return ToJson(Users().Grownup()); }, &ReportTrouble) {}

bool AccountFile::Save() {
    file.MarkChanged();
    SavedFile::SaveAll();
    return !file.HasError();
}

Task<> AccountFile::ReportOnceSavingWorksAgain() {
    co_await Until([] { return !I().file.HasError(); });
    SavingWorksAgain();
}

void AccountFile::ReportTrouble(const std::exception& error) {
    const auto* fileError = dynamic_cast<const FileError*>(&error);
    const bool isDiskFull = fileError && fileError->IsDiskFull();
    if (isDiskFull)
        DiskFull();
    else if (fileError)
        FolderNotWritable();
    LogUtil::Error(isDiskFull ? "Disk full, cannot save user data."
                              : fmt::format("Error saving user data: {}", error.what()));
    ReportOnceSavingWorksAgain().Forget();
}
