"""Records what the app says, or one text to listen to: see ./record --help."""
import functools
import multiprocessing
import pathlib
import re
import subprocess
import sys

import numpy as np

import sounds
import voice

CONTENT_BUILD = "build/app/content_build"  # which knows all texts
RECORDINGS = pathlib.Path("content/Recordings")


@functools.cache
def speaker():
    return voice.Voice()  # one in each process


def say(line):
    """'A cat!', 'cat ~0.8' in so many seconds, 'b ~0.5 @G3' on that note, or '/m/ ~1.2', the sound of m."""
    text, seconds, note = re.fullmatch(r"(.*?)(?: ~([\d.]+))?(?: @(\w#?\d))?", line).groups()
    letter = re.fullmatch(r"/(\w+)/", text)
    if letter:
        return sounds.sound(speaker(), letter[1], float(seconds or 0))
    if " " in text:
        return speaker().line(text)
    return speaker().word(text, note, float(seconds or 0))


def record(line, file):
    """As Opus, or as the file's ending wants it."""
    sound = say(line)
    sound *= .5 / np.abs(sound).max()
    command = ["ffmpeg", "-v", "error", "-y", "-f", "f32le", "-ar", str(voice.RATE), "-ac", "1", "-i", "-"]
    if pathlib.Path(file).suffix == ".opus":
        command += ["-b:a", "32k", "-application", "voip"]
    command += ["-bitexact", str(file)]  # the same text gives the same file
    subprocess.run(command, input=sound.astype("<f4").tobytes(), check=True)


def record_one(name_and_text):
    name, text = name_and_text
    record(text, RECORDINGS / f"{name}.opus")


def record_all():
    """Records what is missing, and removes what nothing says any more. A person's recordings stay as they are."""
    listed = subprocess.run([CONTENT_BUILD, "--texts", "content"], check=True, capture_output=True, text=True).stdout
    texts = dict(line.split("\t") for line in listed.splitlines())
    RECORDINGS.mkdir(exist_ok=True)
    recorded = {file.stem for file in RECORDINGS.iterdir()}
    missing = [entry for entry in texts.items() if entry[0] not in recorded]
    with multiprocessing.Pool() as workers:
        for count, _ in enumerate(workers.imap_unordered(record_one, missing), 1):
            if count * 10 // len(missing) > (count - 1) * 10 // len(missing):
                print(f"Recorded {count} of {len(missing)}", flush=True)
    unsaid = [file for file in RECORDINGS.glob("*.opus") if file.stem not in texts]
    for file in unsaid:
        file.unlink()
    print(f"{len(missing)} recorded, {len(unsaid)} removed that nothing says any more, {len(texts)} in all")


if __name__ == "__main__":
    record(*sys.argv[1:]) if len(sys.argv) > 1 else record_all()
