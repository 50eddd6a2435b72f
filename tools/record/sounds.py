"""The sounds of letters, for a child to repeat: never a letter's name, and no "uh" behind it."""
import numpy as np

from voice import FRAME, RATE, heard, trimmed

TONE = 205  # waves a second, in which sounds are held


def sound(voice, name, seconds=0):
    """What a letter says: a hum, a hiss or a vowel as long as wanted, a pop as short as it is."""
    before, phonemes, after, hums, (earlier, later), kind = SOUNDS[name]
    seconds = seconds or .45
    frames, starts = voice.plan(before + phonemes + after, 1)
    begin, end = starts[voice.count(before)] - earlier, starts[voice.count(before + phonemes)] + later
    if kind == "pop":
        return faded(trimmed(heard(frames)[max(0, begin - 8) * FRAME:end * FRAME]), .002, .05 if hums else .015)
    count = int(seconds * RATE / FRAME)
    share = np.linspace(0, 1, count)
    tone = TONE * (1.02 - .08 * share + .006 * np.sin(2 * np.pi * 4.5 * share * seconds)) if hums else 0 * share
    if kind == "glide":
        held = [part[..., np.round(begin + share * (end - begin - 1)).astype(int)] for part in frames]
    else:
        moment = steadiest(heard(frames), begin, end, hums, kind == "hiss")
        held = [np.repeat(part[..., moment].mean(-1, keepdims=True), count, -1) for part in frames]
        held[4] = np.random.default_rng(1).uniform(-np.pi, np.pi, held[4].shape)  # held breath would whistle
    held[5] = tone
    return faded(heard(held), .03, min(.12, seconds / 4))


def steadiest(sound, begin, end, hums, hisses):
    """Three frames in which the sound is most itself."""
    windows = np.lib.stride_tricks.sliding_window_view(np.pad(sound, FRAME), 3 * FRAME)[::FRAME]
    power = np.abs(np.fft.rfft(windows * np.hanning(3 * FRAME))) ** 2 + 1e-9
    loudness = power.sum(1) ** .5
    hiss = power[:, 150:].sum(1) / power.sum(1)  # the share above 4 kHz
    shape = np.log(power)

    def unsteadiness(at):
        here = slice(at, at + 3)
        return (np.abs(np.diff(shape[here], axis=0)).mean() - 6 * hisses * hiss[here].min()
                + 4 * max(0, (.1 if hisses else .5) - loudness[here].min() / loudness[begin:end].max()))
    best = min(range(begin, end - 3), key=unsteadiness)
    return slice(best, best + 3)


def faded(sound, rise, fall):
    rise, fall = int(rise * RATE), int(fall * RATE)
    sound = sound.copy()
    sound[:rise] *= np.linspace(0, 1, rise) ** .5
    sound[-fall:] *= np.cos(np.linspace(0, np.pi / 2, fall))
    return sound


def alike(before, after, hums, shift, kind, **phonemes):
    return {name: (before, phoneme, after, hums, shift, kind) for name, phoneme in phonemes.items()}


# Each sound in a syllable where it is itself: what comes before, its phonemes, what comes after, whether the throat
# hums, how many frames earlier and later than planned it is heard, and how it is drawn out. A vowel is heard where its
# stress is planned.
SOUNDS = {
    **alike("h", "d.", True, (3, -4), "hold", a="ˈæ", e="ˈɛ", i="ˈɪ", o="ˈɑ", u="ˈʌ", ee="ˈi", oo="ˈu", aw="ˈɔ"),
    **alike("h", ".", True, (0, -20), "hold", er="ˈɜɹ"),
    **alike("h", "d.", True, (3, -5), "glide", ai="ˈA", igh="ˈI", oa="ˈO", oi="ˈY", ow="ˈW", ar="ˈɑɹ"),
    **alike("", "d.", True, (5, -5), "glide", ue="jˈu"),
    **alike("", "ˈɑ.", False, (6, 1), "hiss", s="s", f="f", sh="ʃ", th="θ", h="h"),
    **alike("ɑ", "ɑ.", True, (5, 1), "hiss", z="z", v="v"),
    **alike("ɑ", "ɑ.", True, (7, -9), "hold", l="l", r="ɹ"),
    **alike("hˈʌ", ".", True, (5, 6), "hold", m="m", n="n", ng="ŋ"),
    **alike("", "ˈʌ.", True, (5, 3), "pop", b="b", d="d", g="ɡ", j="ʤ", w="w", y="j", q="kw"),
    **alike("", "ˈʌ.", False, (5, -2), "pop", p="p", t="t", k="k", ch="ʧ"),
}
SOUNDS["x"] = ("ˈʌ", "ks", ".", False, (5, 1), "pop")
SOUNDS["nk"] = ("hˈʌ", "ŋk", ".", True, (5, 1), "pop")
