// Lists of words and sounds for older games. Except for random words, callers get copies they can modify.
#pragma once

#include "app/curriculum/GameConfiguration.h"
#include "engine/base/Enum.h"
#include "engine/scene/ObjectTemplate.h"
#include "engine/sound/SoundClip.h"

// Field names match the data, including misspellings.

struct AlliterationsInfo {
    std::string line1, line2;
    Asset<SoundClip> alliteraionClip;
    std::string difficulty;
    FIELDS(line1, line2, alliteraionClip, difficulty)
};

class AlliterationsDatabase : public DataAsset {
public:
    std::vector<AlliterationsInfo> alliterations;
    AlliterationsInfo GetAlliterationsInfo(int number) const { return alliterations.at(size_t(number)); }
    FIELDS(alliterations)
};

struct RhymesInfo {
    std::string line1, line2;
    Asset<SoundClip> rhymeClip;
    FIELDS(line1, line2, rhymeClip)
};

class RhymesDatabase : public DataAsset {
public:
    std::vector<RhymesInfo> rhymes;
    RhymesInfo GetRhymeInfo(int number) const { return rhymes.at(size_t(number)); }
    FIELDS(rhymes)
};

struct SyllablesInfo {
    std::string line1, line2;
    int numSyllables = 0;
    Asset<SoundClip> syllableClip;
    FIELDS(line1, line2, numSyllables, syllableClip)
};

class SyllablesDatabase : public DataAsset {
public:
    std::vector<SyllablesInfo> syllables;
    SyllablesInfo GetSyllableInfo(int number) const { return syllables.at(size_t(number)); }
    FIELDS(syllables)
};

// --- Words with a common sound ---

ENUM(SoundIsolationType, Beginning, Middle, Ending) // position of the sound in the word

struct SoundIsolationGroupWordInfo {
    std::string word;
    Asset<ObjectTemplate> wordDecalTemplate; // the word's picture
    Asset<SoundClip> wordClip;
    float frequency = 20;
    FIELDS(word, wordDecalTemplate, wordClip, frequency)
};

struct SoundIsolationGroup {
    std::string letter;
    SoundIsolationType soundIsolationType = SoundIsolationType::Beginning;
    std::vector<SoundIsolationGroupWordInfo> words;
    std::string distractorLettersSet1CSF, distractorLettersSet2CSF; // separated by commas
    int unlockedAfterLession = 0;
    FIELDS(letter, soundIsolationType, words, distractorLettersSet1CSF, distractorLettersSet2CSF,
           unlockedAfterLession)
};

class SoundIsolationDatabase : public DataAsset {
public:
    std::vector<SoundIsolationGroup> soundIsolationGroups;
    SoundIsolationGroup GetSoundIsolationGroupByIndex(int index) const {
        return soundIsolationGroups.at(size_t(index));
    }
    int NumSoundIsolationGroups() const { return int(soundIsolationGroups.size()); }
    const SoundIsolationGroupWordInfo& GetWordFromSoundIsolationGroup(int groupNumber) const; // a random word
    FIELDS(soundIsolationGroups)
};

// --- Word packs ---

struct WordPackWordInfo {
    std::string word;
    Asset<SoundClip> audioClip;
    std::vector<std::string> wordFamily;
    float wordFrequency = 20;
    FIELDS(word, audioClip, wordFamily, wordFrequency)
};

struct WordPackInfo {
    int ID = 0;
    std::string name;
    std::vector<WordPackWordInfo> words;
    int unlockedAfterLession = 0;
    FIELDS(ID, name, words, unlockedAfterLession)
};

class WordPackDatabase : public DataAsset {
public:
    std::vector<WordPackInfo> wordPacks;
    std::optional<WordPackInfo> GetWordPackByID(int wordPackID) const;     // the first one with this ID
    const WordPackWordInfo& GetWordFromWordPack(int wordPackNumber) const; // a random word from the n-th pack
    FIELDS(wordPacks)
};

// --- Words to build from letters ---

struct WordBuildInfo {
    std::string level; // the level's number
    // Lists separated by commas: letters that are already in place, the remaining letters, and words to
    // build.
    std::string anchoredLettersCharactersCSF, playableLetterCharactersCSF;
    std::string wordsFromLettersCSF, bonusWordsFromLettersCSF;
    int unlockedAfterLession = 0;
    FIELDS(level, anchoredLettersCharactersCSF, playableLetterCharactersCSF, wordsFromLettersCSF,
           bonusWordsFromLettersCSF, unlockedAfterLession)
};

class WordBuildDatabase : public DataAsset {
public:
    std::vector<WordBuildInfo> wordBuilds;
    WordBuildInfo GetWordBuildInfo(int reachedLevel) const { return wordBuilds.at(size_t(reachedLevel)); }
    FIELDS(wordBuilds)
};

// --- Letters and words to trace, drawn from buckets ---

struct DozuzAvivuLetterBucketInfo {
    std::vector<std::string> letters;
    std::vector<int> allBucketsWeights;
    int availableAfterLesson = 0, updateBucketWeightsAfterLesson = 0;
    FIELDS(letters, allBucketsWeights, availableAfterLesson, updateBucketWeightsAfterLesson)
};

struct DozuzAvivuLetterBucketWeightInfo {
    std::vector<std::string> weights;
    FIELDS(weights)
};

struct DozuzAvivuWordBucketGroupInfo {
    std::vector<std::string> groups;
    FIELDS(groups)
};

struct DozuzAvivuWordBucketInfo {
    std::vector<std::string> wordGroupEF, wordGroupHF, wordGroupMF, wordGroupLF;
    std::vector<int> allBucketsWeights;
    int availableAfterLesson = 0;
    FIELDS(wordGroupEF, wordGroupHF, wordGroupMF, wordGroupLF, allBucketsWeights, availableAfterLesson)
};

// Everything needed for tracing: the game's rules, in the same form as its configuration, and the buckets.
struct DozuzAvivuWordsCatalogInfo : DozuzAvivuConfigurationSO {
    std::string description, version;
    std::vector<DozuzAvivuLetterBucketInfo> letterBuckets;
    std::vector<DozuzAvivuWordBucketInfo> wordBuckets;

    void Fields(Archive& archive) override;
};
