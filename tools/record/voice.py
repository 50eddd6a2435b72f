"""The voice: it speaks lines and words, and sings.

hibari-tts is an open model of an American woman's voice (Apache 2.0), with 24,000 samples a second. Here it also
reports how long each phoneme lasts, so that a word can be cut out of a sentence and a sound out of a word.
"""
import pathlib
import re

import hibari
import numpy as np
import onnx
import onnxruntime

RATE, FRAME = 24000, 300  # samples per second, and per frame
LENGTHS = "/Clip_output_0"  # length of each phoneme, in pairs of frames
CALM = .75  # children need more time than grown-ups
BREATH = .35  # seconds between sentences
UNKNOWN = {"ay": "ˈA", "grrrr": "ɡɹˈɜɹ", "pinata": "pɪnjˈɑTə", "thann": "ðˈæn"}  # words the reader doesn't know

# Words that are misunderstood unless they're spoken slowly, after one of these phrases.
UNCLEAR = {"One more word": "barn beg dare if mend nut pest shirt", "Here it is": "hall law saw wall wool"}
SLOW = .62


class Voice:
    def __init__(self):
        self.reader = hibari.Hibari()
        self.reader.g2p.lexicon.golds.d.update(UNKNOWN)
        model = onnx.load(pathlib.Path(hibari.__file__).parent / "assets/hibari.onnx")
        model.graph.output.append(onnx.helper.make_tensor_value_info(LENGTHS, onnx.TensorProto.FLOAT, None))
        options = onnxruntime.SessionOptions()
        options.log_severity_level = 3
        options.intra_op_num_threads = 1
        self.model = onnxruntime.InferenceSession(model.SerializeToString(), options)

    def sentences(self, text):
        """Each as phonemes: 'kˈæt'. Parentheses after a word say how to read it: 'I read(red) it.'"""
        return self.reader.phonemize(re.sub(r"[\w']+\((.+?)\)", r"\1", text))

    def phonemes(self, text):
        return " ".join(self.sentences(text))

    def count(self, phonemes):
        """The number of phonemes, as the model counts them."""
        return len(self.reader.ids(phonemes)) - 1

    def plan(self, phonemes, speed=CALM):
        """The frames, and where each phoneme is planned to start; it is heard about five frames earlier."""
        feed = {"ids": [self.reader.ids(phonemes)], "speed": np.array([speed], np.float32)}
        *parts, lengths = self.model.run(None, feed)
        return [part[0] for part in parts], np.concatenate([[0], np.cumsum(2 * lengths)]).astype(int)

    def line(self, text):
        """Sentences, each spoken on its own, with a breath between them."""
        breath = np.zeros(int(BREATH * RATE))
        said = [part for phonemes in self.sentences(text)
                for part in (trimmed(heard(self.plan(phonemes)[0])), breath)]
        return np.concatenate(said[:-1])

    def word(self, text, note=None, seconds=0):
        """One word, sung if it has a note, hurried or drawn out if it has a length. The model slurs the start
        of a single word, so it says something else first, which is cut off."""
        phrase = next((phrase for phrase, words in UNCLEAR.items() if text in words.split()), None)
        lead_in = self.phonemes(phrase or "Listen") + ". "
        first = self.count(lead_in)  # the word's first phoneme

        def said(speed):
            frames, starts = self.plan(lead_in + self.phonemes(text).rstrip(".!?") + ".", speed)
            if note:
                frames[5] = np.where(frames[5] > 50, pitch(note), frames[5])
            sound = heard(frames)
            # Cuts at the quietest moment around the start of the word.
            begin, end = (starts[first - 2] - 4) * FRAME, (starts[first] - 2) * FRAME
            loudness = np.convolve(sound ** 2, np.ones(240), "same")
            return trimmed(sound[begin + np.argmin(loudness[begin:end]):])

        speed = SLOW if phrase else CALM
        sound = said(speed)
        if seconds:
            for _ in range(3):  # gets closer to the length each time
                speed *= len(sound) / RATE / seconds
                sound = said(speed)
        return sound


def pitch(note):
    """The frequency of a note: 440 for 'A4'."""
    half_tones = "C D EF G A B".index(note[0]) - 9 + ("#" in note) + 12 * (int(note[-1]) - 4)
    return np.float32(440 * 2 ** (half_tones / 12))


def heard(frames):
    """The same frames always sound the same."""
    return hibari.dsp.synth(*(np.array(part, np.float32) for part in frames), np.random.default_rng(1)).astype(float)


def trimmed(sound):
    """Without the silence around it."""
    loud = np.flatnonzero(np.abs(sound) > np.abs(sound).max() * .02)
    return sound[max(0, loud[0] - 240):loud[-1] + 480]
