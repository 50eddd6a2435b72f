"""Records what the app says, or one text to listen to: see ./record --help."""
import functools
import multiprocessing
import pathlib
import re
import signal
import subprocess
import sys

import numpy as np

import sounds
import voice

CONTENT_BUILD = "build/app/content_build"  # knows all texts
RECORDINGS = pathlib.Path("content/Recordings")


@functools.cache
def speaker():
    return voice.Voice()  # each process has its own


def say(line):
    """'A cat!', 'cat ~0.8' in that many seconds, 'b ~0.5 @G3' on that note, or '/m/ ~1.2', the sound of m."""
    text, seconds, note = re.fullmatch(r"(.*?)(?: ?~([\d.]+))?(?: ?@([A-G]#?\d))?", line).groups()
    if not re.search(r"\w", text):
        raise ValueError("there is nothing to say")
    if wrong := re.search(r"[~@].*", text):
        raise ValueError(f'"{wrong[0]}" is neither a length, such as ~0.5, nor a note, such as @G3')
    if letter := re.fullmatch(r"/(.*)/", text):
        if letter[1] not in sounds.SOUNDS:
            raise ValueError(f"there is no sound {text}, only {' '.join(sounds.SOUNDS)}")
        return sounds.sound(speaker(), letter[1], float(seconds or 0))
    if " " in text:
        return speaker().line(text)
    return speaker().word(text, note, float(seconds or 0))


def record(line, file):
    """As Opus, or as the file's ending says. The file gets its name only once it is complete."""
    sound = say(line)
    sound *= .5 / np.abs(sound).max()
    unfinished = file.with_name("." + file.name)
    command = ["ffmpeg", "-v", "error", "-y", "-f", "f32le", "-ar", str(voice.RATE), "-ac", "1", "-i", "-"]
    if file.suffix == ".opus":
        command += ["-b:a", "32k", "-application", "voip"]
    command += ["-bitexact", str(unfinished)]  # makes the output reproducible
    encoding = subprocess.run(command, input=sound.astype("<f4").tobytes(), stderr=subprocess.PIPE)
    if encoding.returncode:
        unfinished.unlink(missing_ok=True)
        raise ValueError(encoding.stderr.decode().strip())
    unfinished.rename(file)


def record_one(entry):
    """Returns what is wrong with the text, and where it is; nothing if it is recorded."""
    name, text, place = entry
    try:
        record(text, RECORDINGS / f"{name}.opus")
    except ValueError as error:
        return f"{place}: {error}"


def list_content(what):
    """The lines that content_build prints, and whether it could read everything."""
    listing = subprocess.run([CONTENT_BUILD, what, "content"], stdout=subprocess.PIPE, text=True)
    return listing.stdout.splitlines(), listing.returncode == 0


def record_all():
    """Records what is missing, and removes what is no longer said. A person's recordings stay as they are."""
    lines, is_whole = list_content("--texts")
    texts = [line.split("\t") for line in lines]
    RECORDINGS.mkdir(exist_ok=True)
    recorded = {file.stem for file in RECORDINGS.iterdir()}
    missing = [entry for entry in texts if entry[0] not in recorded]
    faults = []
    # Only this process handles Ctrl+C, and then stops the others.
    with multiprocessing.Pool(initializer=signal.signal, initargs=(signal.SIGINT, signal.SIG_IGN)) as workers:
        for count, fault in enumerate(workers.imap_unordered(record_one, missing), 1):
            if fault:
                faults.append(fault)
                print(fault, file=sys.stderr, flush=True)
            if count * 10 // len(missing) > (count - 1) * 10 // len(missing):
                print(f"Recorded {count} of {len(missing)}", flush=True)
    if faults or not is_whole:
        sys.exit("No recording was removed, since the lines above must be corrected first.")
    gone, is_whole = list_content("--unsaid")
    if not is_whole:
        sys.exit("No recording was removed, since some files have changed and can't be read.")
    for file in gone:
        pathlib.Path(file).unlink()
    print(f"{len(missing)} recorded, {len(gone)} no longer needed and removed, {len(texts)} in all")


if __name__ == "__main__":
    try:
        if len(sys.argv) == 3:
            record(sys.argv[1], pathlib.Path(sys.argv[2]))
        elif len(sys.argv) == 1:
            record_all()
        else:
            sys.exit("./record TEXT FILE records one text into a file; ./record alone records all that is missing")
    except ValueError as error:
        sys.exit(str(error))
    except KeyboardInterrupt:
        sys.exit("\nStopped. What is recorded stays; ./record goes on with the rest.")
