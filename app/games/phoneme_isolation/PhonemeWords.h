// PhonemeWords: chooses which sound to ask for next, and the word for each gift on the belt.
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
    size_t CorrectWordCount() const { return correctWords.size(); } // those not in the box yet

    // The next gift's word, or null if all candidates are on the belt. Every third or fourth word is right.
    Asset<WordSO> NextWord(const Words& onBelt);
    void RemoveCorrectWord(const WordSO& word); // called once the word is in the box

    bool spawnCorrectGiftsOnly = false; // for testing

private:
    void BeginGroup();
    bool SoundsLikeTarget(const PhonemeSO& phoneme) const;

    PhonemePosition position = PhonemePosition::Beginning;
    Lists lists; // of all sounds
    Lists pool;  // of the sounds that haven't had their turn yet
    Asset<PhonemeWordListSO> target;
    Words correctWords;
    Lists incorrectLists;
    // Gifts come in groups of three or four. Each group but the first begins with a right one.
    int groupSize = 0;
    int giftsInGroup = 0; // how many gifts of the current group have come
};
