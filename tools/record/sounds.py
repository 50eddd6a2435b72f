"""The sounds of letters, for a child to repeat: never a letter's name, and no "uh" after it.

Each is cut out of a word in which the voice says it clearly. Sounds that hum or hiss are sustained at their clearest
point: asked for a long sound, the model starts to hum something else after a moment.
"""
import numpy as np
from hibari import dsp

from voice import FRAME, RATE, trimmed

PACE = .75  # speaking speed of the words
TONE = 205  # pitch of sustained sounds, in Hz
SHORT = .45  # seconds, for sounds that can be sustained

# The word that each sound is cut from, and its position in "Listen. Word.", in frames (80 per second).
#     "m": ("ham", (109, 112))        a humming sound, sustained between two frames for any length of time
#     "t": ("cat", 108, 122)          a popping sound, played once from the first frame to the second
#     "y": ("yes", (83, 84), 92)      sustained at first, then played to the end
SOUNDS = {
    "a": ("sap", (94, 97)),
    "e": ("head", (94, 96)),
    "i": ("did", (92, 95)),
    "o": ("lock", (93, 96)),
    "u": ("cup", (94, 96)),

    "ai": ("aid", (83, 96)),
    "ee": ("we", (93, 96)),
    "igh": ("eye", (86, 105)),
    "oa": ("oak", (86, 95)),
    "ue": ("you", (79, 96)),

    "ar": ("car", (91, 106)),
    "aw": ("walk", (87, 89)),
    "er": ("word", (103, 106)),
    "oi": ("boy", (85, 106)),
    "oo": ("tool", (94, 97)),
    "ow": ("cow", (92, 108)),

    "l": ("silly", (104, 106)),
    "m": ("ham", (109, 112)),
    "n": ("on", (100, 103)),
    "ng": ("song", (110, 113)),
    "r": ("rob", (86, 87)),
    "v": ("very", (83, 85)),
    "w": ("what", (83, 85), 90),
    "y": ("yes", (83, 84), 92),
    "z": ("zoo", (81, 83)),

    "f": ("off", (104, 110)),
    "h": ("hat", (76, 82)),
    "s": ("yes", (112, 118)),
    "sh": ("ash", (111, 117)),
    "th": ("bath", (115, 118)),

    "b": ("big", 80, 92),
    "d": ("dig", 80, 92),
    "g": ("get", 75, 88),
    "j": ("jet", 75, 90),
    "qu": ("quick", 75, 92),

    "ch": ("catch", 104, 124),
    "k": ("back", 111, 126),
    "p": ("put", 78, 88),
    "t": ("cat", 108, 122),

    "nk": ("pink", (104, 106), 124),
    "x": ("fox", 107, (114, 119), 126),

    # Words to slide through with a finger.
    "am": ("Sam", (104, 106), (113, 116)),
    "at": ("at", (88, 91), 111),
    "mat": ("mat", (80, 82), (96, 99), 122),
    "sam": ("Sam", (84, 88), (104, 106), (113, 116)),
}


def sound(voice, name, seconds=0):
    """What a letter says: a hum, a hiss or a vowel of any length, or a pop, which is always short."""
    word, *path = SOUNDS[name]
    frames, _ = voice.plan(voice.phonemes("Listen") + ". " + voice.phonemes(word).rstrip(".") + ".", PACE)
    sustained = [part for part in path if isinstance(part, tuple)]
    marks = np.ravel([part if part in sustained else (part, part) for part in path])  # first and last frames
    lengths = np.diff(marks)  # alternately of a part, and from its end to the next part
    part_lengths, lengths_between = lengths[::2], lengths[1::2]
    spare_length = round((seconds or SHORT) * RATE / FRAME) - lengths_between.sum()
    # The sustained parts share what is left. The others are single frames.
    part_lengths[:] = [spare_length // len(sustained) if length else 0 for length in part_lengths]
    times = np.interp(np.arange(lengths.sum()), np.cumsum([0, *lengths]), marks)
    return faded(trimmed(heard(frames, times, sustained)))


def heard(frames, times, held):
    """What the frames sound like at those times, which can be between two frames."""
    hum, hum_phase, _, breath, breath_phase, tone = frames

    def at(times, part):
        before = times.astype(int)
        return part[..., before] + (part[..., before + 1] - part[..., before]) * (times - before)

    # A human voice is never perfectly steady.
    chance = np.random.default_rng(1)
    wander = np.convolve(chance.standard_normal(len(times) + 38), np.hanning(39) / 4, "valid")
    sung = TONE * (1.02 - .07 * np.linspace(0, 1, len(times)) + .007 * wander)
    throat = dsp.pulses(np.where(at(times, tone) > 100, sung, 0).astype(np.float32))

    mouth = smooth(np.exp(hum + 1j * np.pi * np.tanh(hum_phase)), .03)
    breath = np.exp(breath + 1j * breath_phase)
    # Breath noise that never changes would sound like a whistle.
    turns = np.exp(1j * chance.uniform(-np.pi, np.pi, (len(breath), len(times))))
    is_held = np.any([(first <= times) & (times <= last) for first, last in held], axis=0)
    breathed = np.where(is_held, at(times, smooth(np.abs(breath), .01)) * turns, breath[:, times.astype(int)])
    spectrum = at(times, mouth) * dsp.stft(throat, len(times)) + breathed

    # A sustained sound stays as loud as it was at the beginning.
    loudness = np.sqrt((np.abs(mouth) ** 2 + np.abs(breath) ** 2).sum(0))
    for first, last in held:
        spectrum *= loudness[first] / at(np.clip(times, first, last), loudness)
    return dsp.ola(spectrum.astype(np.complex64)).astype(float)


def smooth(spectrum, seconds):
    """The model leaves out some pitches and lifts others, which is noticeable in a sustained sound. Shortening its echo
    to this length evens them out."""
    echo = np.fft.fftshift(np.fft.irfft(spectrum, axis=0), axes=0)
    rest = (len(echo) - round(seconds * RATE)) // 2
    echo *= np.pad(np.hanning(len(echo) - 2 * rest), rest)[:, None]
    return np.fft.rfft(np.fft.ifftshift(echo, axes=0), axis=0)


def faded(sound, rise=.03, fall=.08):
    rise, fall = int(rise * RATE), int(fall * RATE)
    sound = sound.copy()
    sound[:rise] *= np.sin(np.linspace(0, np.pi / 2, rise)) ** 2
    sound[-fall:] *= np.cos(np.linspace(0, np.pi / 2, fall)) ** 2
    return sound
