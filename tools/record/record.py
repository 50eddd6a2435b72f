"""Has texts recorded by the voice.

    record.py TEXT FILE      records one text, to listen to it
"""
import re
import sys

import numpy as np
import soundfile

import sounds
import voice


def say(speaker, line):
    """'A cat!', 'cat ~0.8', or '/m/ ~1.2': the sound of m, held so long."""
    text, _, seconds = line.partition("~")
    text, seconds = text.strip(), float(seconds or 0)
    letter = re.fullmatch(r"/(\w+)/", text)
    if letter:
        return sounds.sound(speaker, letter[1], seconds)
    return speaker.line(text) if " " in text else speaker.word(text, 0, seconds)


if __name__ == "__main__":
    said = say(voice.Voice(), sys.argv[1])
    soundfile.write(sys.argv[2], said / np.abs(said).max() * .5, voice.RATE)
