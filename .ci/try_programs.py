"""Starts each of the nine programs through ./run on a copy of the samples, and checks what comes of it: the
files that the console programs and the extension write, and what the windows show on a virtual display."""
import contextlib
import io
import os
import shutil
import subprocess
import tempfile
import time

import numpy
import pydicom

ROOT = os.path.dirname(os.path.dirname(os.path.abspath(__file__)))
RUN = os.path.join(ROOT, "run")
PATIENCE = 120  # seconds


def output(*command, **options):
    return subprocess.run(command, check=True, stdout=subprocess.PIPE, timeout=PATIENCE, **options).stdout


def wait_for(what, condition):
    end = time.monotonic() + PATIENCE
    while not (result := condition()):
        assert time.monotonic() < end, f"never saw {what}"
        time.sleep(0.1)
    return result


@contextlib.contextmanager
def running(*command, **options):
    with subprocess.Popen(command, **options) as process:
        try:
            yield process
        finally:
            process.terminate()


def try_console_programs():
    output(RUN, "Dravin", "samples/panoramic.dcm", "dump.txt")
    assert b"SAMPLE-2" in open("dump.txt", "rb").read()

    pixels = pydicom.dcmread("samples/panoramic.dcm").PixelData
    output(RUN, "Pellin", "samples/panoramic.dcm", "packed.dcm")
    assert os.path.getsize("packed.dcm") < len(pixels)
    output("dcmdjpeg", "packed.dcm", "witness.dcm")
    assert pydicom.dcmread("witness.dcm").PixelData == pixels
    output(RUN, "Ulvane", "packed.dcm", "plain.dcm")
    assert pydicom.dcmread("plain.dcm").PixelData == pixels

    shutil.copytree("samples", "disc")
    output(RUN, "Zorbel", "disc")
    records = [record.DirectoryRecordType for record in pydicom.dcmread("disc/DICOMDIR").DirectoryRecordSequence]
    assert (records.count("PATIENT"), records.count("IMAGE")) == (2, 3), records

    assert "Given Name\tZoé\n" in output(RUN, "Kestrin", "columns", "samples/panoramic.dcm").decode()
    output(RUN, "Kestrin", "thumbnail", "96", "thumbnail.png", "samples/panoramic.dcm")
    assert output("identify", "-format", "%wx%h", "thumbnail.png") == b"96x48"
    print("Dravin, Pellin, Ulvane, Zorbel and Kestrin gave what they should", flush=True)


def shows_picture():
    """Soft steps between greys, of which texts and panels have few."""
    screen = numpy.frombuffer(output("import", "-window", "root", "-depth", "8", "rgb:-"), "u1").reshape(-1, 3)
    grey = screen[(screen[:, 0] == screen[:, 1]) & (screen[:, 1] == screen[:, 2]), 0].astype(int)
    steps = numpy.abs(numpy.diff(grey))
    soft = (steps > 0) & (steps < 12)
    return numpy.count_nonzero(soft[2:] & soft[1:-1] & soft[:-2]) > 1000


def find_word(word):
    """Where the word stands on the screen, or None."""
    scale = 2
    screen = output("import", "-window", "root", "-colorspace", "gray", "-resize", f"{scale * 100}%", "png:-")
    table = output("tesseract", "-", "-", "--psm", "11", "tsv", input=screen, stderr=subprocess.DEVNULL).decode()
    for *_, left, top, width, height, _, text in (line.rstrip("\n").split("\t") for line in io.StringIO(table)):
        if word in text:
            return (int(left) + int(width) // 2) // scale, (int(top) + int(height) // 2) // scale
    return None


def see_picture():
    wait_for("a picture", shows_picture)


def see_patient():
    return wait_for("the patient", lambda: find_word("Exemple"))


def choose_patient():
    x, y = see_patient()
    assert not shows_picture(), "thumbnails, though no patient is chosen"
    output("xdotool", "mousemove", str(x), str(y), "click", "1")
    see_picture()


def try_window_programs():
    for program, sample, use in [
        ("Lumivo", "samples/panoramic.dcm", see_picture),
        ("Oravex", "samples/cephalometric.dcm", see_picture),
        ("Sarnix", "samples", choose_patient),
        ("Mordal", "samples/panoramic.dcm", see_patient),
    ]:
        wait_for("an empty screen", lambda: not shows_picture())
        with running(RUN, program, sample) as process:
            use()
            output("wmctrl", "-c", program)
            assert process.wait(PATIENCE) == 0, f"{program} ended with {process.returncode}"
        print(f"{program} showed {sample} and ended well", flush=True)


@contextlib.contextmanager
def desktop():
    with running("Xvfb", "-displayfd", "1", "-noreset", "-screen", "0", "1366x768x24", stdout=subprocess.PIPE,
                 stderr=subprocess.DEVNULL) as server:
        os.environ.update(DISPLAY=":" + server.stdout.readline().decode().strip(), GDK_BACKEND="x11", NO_AT_BRIDGE="1",
                          OMP_THREAD_LIMIT="1")
        with running("openbox", stdout=subprocess.DEVNULL, stderr=subprocess.DEVNULL):
            wait_for("the window manager", lambda: subprocess.run(["wmctrl", "-m"], capture_output=True).returncode == 0)
            yield


if __name__ == "__main__":
    with tempfile.TemporaryDirectory() as folder:
        os.chdir(folder)
        shutil.copytree(os.path.join(ROOT, "samples"), "samples", ignore=shutil.ignore_patterns("*.dcm.*.dcm", "DICOMDIR"))
        try_console_programs()
        with desktop():
            try_window_programs()
