// PhonemeWords: which sound is asked for next, and which words ride along with it.
#pragma once

#include "app/games/phoneme_isolation/PhonemePosition.h"

class PhonemeWords {
public:
    using Words = std::vector<Asset<WordSO>>;
    using Lists = std::vector<Asset<PhonemeWordListSO>>; // one for each sound

    // The words that the current child has unlocked; those that the game begins with, at least. A sound with
    // too few words for a box isn't asked for.
    static Lists Reached(PhonemePosition position);

    void Begin(PhonemePosition position, Lists lists);
    void InitializePhoneme(); // draws the next sound; none comes again before all others
    const Asset<PhonemeSO>& CurrentPhoneme() const { return target->m_PhonemeData; }
    size_t CorrectWordCount() const { return correctWords.size(); }

    // For the next gift: one that isn't on the belt yet, or none. Every third or fourth is right.
    Asset<WordSO> NextWord(const Words& onBelt);
    void RemoveCorrectWord(const WordSO& word); // the word is in the box

    bool spawnCorrectGiftsOnly = false;

private:
    bool SoundsLikeTarget(const PhonemeSO& phoneme) const;

    PhonemePosition position = PhonemePosition::Beginning;
    Lists lists, pool; // all, and those that are still to be asked for
    Asset<PhonemeWordListSO> target;
    Words correctWords;
    Lists incorrectLists;
    int spawnedGifts = 0, correctGiftDue = 0; // since the last right one, and when the next one comes
};
