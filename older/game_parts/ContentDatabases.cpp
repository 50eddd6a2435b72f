#include "older/game_parts/ContentDatabases.h"

#include "app/base/HelpersAndExtensions.h"

DATA_ASSET(AlliterationsDatabase)
DATA_ASSET(RhymesDatabase)
DATA_ASSET(SyllablesDatabase)
DATA_ASSET(SoundIsolationDatabase)
DATA_ASSET(WordPackDatabase)
DATA_ASSET(WordBuildDatabase)

const SoundIsolationGroupWordInfo&
SoundIsolationDatabase::GetWordFromSoundIsolationGroup(int groupNumber) const {
    return CollectionExtensions::GetRandomEntry(soundIsolationGroups.at(size_t(groupNumber)).words);
}

std::optional<WordPackInfo> WordPackDatabase::GetWordPackByID(int wordPackID) const {
    const auto found = std::ranges::find(wordPacks, wordPackID, &WordPackInfo::ID);
    return found == wordPacks.end() ? std::nullopt : std::optional(*found);
}

const WordPackWordInfo& WordPackDatabase::GetWordFromWordPack(int wordPackNumber) const {
    return CollectionExtensions::GetRandomEntry(wordPacks.at(size_t(wordPackNumber)).words);
}

void DozuzAvivuWordsCatalogInfo::Fields(Archive& archive) {
    DozuzAvivuConfigurationSO::Fields(archive);
    EACH_FIELD(archive, description, version, letterBuckets, wordBuckets);
}
