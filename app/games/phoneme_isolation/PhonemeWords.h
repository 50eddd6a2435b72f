// PhonemeWords: chooses which sound to ask for next, and which words appear on the belt.
#pragma once

#include "app/games/phoneme_isolation/PhonemePosition.h"

class PhonemeWords {
public:
    using Words = std::vector<Asset<WordSO>>;
    using Lists = std::vector<Asset<PhonemeWordListSO>>; // one for each sound

    // The lists that the current child has unlocked, always including the game's first ones. Sounds with too
    // few words to fill a box are left out.
    static Lists UnlockedLists(PhonemePosition position);

    void Begin(PhonemePosition position, Lists lists);
    void InitializePhoneme(); // chooses the next sound at random; none repeats until all have had a turn
    const Asset<PhonemeSO>& CurrentPhoneme() const { return target->m_PhonemeData; }
    size_t CorrectWordCount() const { return correctWords.size(); }

    // The next gift's word, one that isn't on the belt yet, or null. Every third or fourth is right.
    Asset<WordSO> NextWord(const Words& onBelt);
    void RemoveCorrectWord(const WordSO& word); // called once the word is in the box

    bool spawnCorrectGiftsOnly = false;

private:
    bool SoundsLikeTarget(const PhonemeSO& phoneme) const;

    PhonemePosition position = PhonemePosition::Beginning;
    Lists lists, pool; // all sounds, and those not asked for yet
    Asset<PhonemeWordListSO> target;
    Words correctWords;
    Lists incorrectLists;
    int spawnedGifts = 0, correctGiftDue = 0; // gifts since the last right one, and when the next one is due
};
