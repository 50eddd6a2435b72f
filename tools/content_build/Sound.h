#pragma once
struct Job;

// Has a text spoken. Text in [[ ]] is phonemes, as espeak-ng writes them: "[[sss]]" for the sound of a
// letter.
void Speak(Job& job);

void EncodeRecording(Job& job);
