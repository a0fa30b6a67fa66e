"""Uses the registered extension in Caja as a person does, and fails when something is missing.

    use_caja.py HOME EXTENSION_FOLDER FILE [SCREENSHOT_FOLDER]

FILE is the radiograph of TestFiles.h, the first in a folder of its copies. Caja runs on a display and a session
bus of its own; what it shows is read through the accessibility interface, as a screen reader would.
"""
import contextlib
import glob
import os
import signal
import subprocess
import sys
import time

SETTINGS = """[org/mate/caja/preferences]
default-folder-viewer='list-view'
[org/mate/caja/window-state]
start-with-sidebar=false
[org/mate/caja/list-view]
default-zoom-level='standard'
default-visible-columns=['name', 'kestrin_1', 'kestrin_3', 'kestrin_12']
"""


def wait_for(what, condition):
    end = time.monotonic() + 120
    while time.monotonic() < end:
        # A window may be gone by the time it is asked.
        with contextlib.suppress(Exception):
            if result := condition():
                return result
        time.sleep(0.05)
    sys.exit(f"Caja does not show {what}")


class Session(contextlib.ExitStack):
    """A desktop with Caja on it."""

    def __init__(self, home, extension_folder):
        super().__init__()
        for name in [name for name in os.environ if name.startswith(("XDG_", "LC_", "WAYLAND", "AT_SPI", "NO_AT"))]:
            del os.environ[name]
        os.environ.update(HOME=home, XDG_RUNTIME_DIR=home, LANG="C.UTF-8", LANGUAGE="C", GIO_USE_VFS="local",
                          GIO_USE_VOLUME_MONITOR="unix", GSETTINGS_BACKEND="keyfile",
                          CAJA_EXTENSION_DIRS=extension_folder)
        os.makedirs(home + "/.config/glib-2.0/settings", exist_ok=True)
        with open(home + "/.config/glib-2.0/settings/keyfile", "w") as file:
            file.write(SETTINGS)

    def start(self, *command, **options):
        process = subprocess.Popen(command, start_new_session=True, text=True, stdin=subprocess.DEVNULL, **options)

        def stop():
            with contextlib.suppress(ProcessLookupError):
                os.killpg(process.pid, signal.SIGTERM)
            process.wait()

        self.callback(stop)
        return process

    def serve(self, *command):
        """Gives the address that a server prints when it is ready."""
        return self.start(*command, stdout=subprocess.PIPE, stderr=subprocess.DEVNULL).stdout.readline().strip()

    def open(self, folder):
        os.environ["DISPLAY"] = ":" + self.serve("Xvfb", "-displayfd", "1", "-noreset", "-screen", "0", "1400x1000x24")
        os.environ["DBUS_SESSION_BUS_ADDRESS"] = self.serve("dbus-daemon", "--session", "--nofork", "--print-address")
        self.serve("openbox", "--startup", "echo ready")
        import pyatspi  # joins the bus at once
        self.desktop = pyatspi.Registry.getDesktop(0)
        self.showing = pyatspi.STATE_SHOWING
        self.sensitive = pyatspi.STATE_SENSITIVE

        # A module that was built with the sanitizers brings them along. Preloaded, they deadlock Caja's start.
        self.caja = self.start("caja", "--no-desktop", "--geometry=1300x900", folder,
                               env=dict(os.environ, ASAN_OPTIONS="verify_asan_link_order=0:detect_leaks=0"))

    def find(self, role, name):
        """Waits for a control on the screen whose name begins so."""
        def search(node):
            if node.getRoleName() == role and node.name.startswith(name):
                return [node]
            shown = (child for child in node if node.getRoleName() in ("desktop frame", "application")
                     or child.getState().contains(self.showing))
            return next(filter(None, map(search, shown)), None)

        def look():
            if self.caja.poll() is not None:
                sys.exit(f"Caja has ended with {self.caja.returncode}")
            return search(self.desktop)

        return wait_for(f"the {role} '{name}'", look)[0]

    def right_click(self, control):
        box = control.queryComponent().getExtents(0)
        subprocess.check_call(["xdotool", "mousemove", str(box.x + box.width // 2), str(box.y + box.height // 2),
                               "click", "3"])


def choose(item):
    """Unlike a click, this cannot come too early for a menu."""
    item.queryAction().doAction(0)


def main(home, extension_folder, path, screenshots=None):
    def look_at(name):
        if screenshots:
            subprocess.check_call(["import", "-window", "root", f"{screenshots}/{name}.png"])

    with Session(home, extension_folder) as caja:
        caja.open(os.path.dirname(path))
        caja.find("table column header", "DICOM Patient Family Name")
        for value in ("Müller", "1899-12-01", "70"):
            caja.find("table cell", value)
        files = os.listdir(os.path.dirname(path))
        wait_for("all thumbnails", lambda: len(glob.glob(home + "/.cache/thumbnails/normal/*.png")) == len(files))

        caja.right_click(caja.find("table cell", "Müller"))
        tools = caja.find("menu", "Dicom Tools...")
        choose(tools)
        dump = caja.find("menu item", "Dump as XML")
        look_at("menu")
        entries = "".join("-" if "──" in item.name else "x" if item.getState().contains(caja.sensitive) else "o"
                          for item in tools if item.getState().contains(caja.showing))
        assert entries == "xxx-xxx-xxx-xxx-ooo-oo", entries
        choose(dump)
        wait_for("the dump", lambda: os.path.exists(path + ".xml"))

        caja.right_click(caja.find("table cell", "Müller"))
        choose(caja.find("menu item", "Properties"))
        tab = caja.find("page tab", os.path.basename(path))
        tab.parent.querySelection().selectChild(tab.getIndexInParent())
        caja.find("table cell", "(0008,0060)  CS 2  Modality IO")
        look_at("page")


if __name__ == "__main__":
    main(*sys.argv[1:])
