"""Fails when a source includes a header of a room that its own room may not use.

Arguments: the source folder, and a file with one line for each room, lowest first:
the room's name with its marks ("+windows": may include wxWidgets, "+programs": nobody may include it
but a library that is marked "+over-" and its name) and its folders.
"""
import os
import re
import sys

INCLUDE = re.compile(r'^\s*#\s*include\s+(?:"([^"]+)"|<(wx/[^>]+)>)', re.M)


def main(source, rooms_file):
    rooms = []  # (name, marks)
    folders = {}  # folder -> (room index, takes subfolders)
    for line in open(rooms_file):
        name, *parts = line.split()
        for part in parts:
            folders[part.removesuffix("/**")] = (len(rooms), part.endswith("/**"))
        name, *marks = name.split("+")
        rooms.append((name, marks))

    def room_of(path):
        folder = own = os.path.dirname(path)
        while folder:
            if folder in folders and (folders[folder][1] or folder == own):
                return folders[folder][0]
            folder = os.path.dirname(folder)
        return None

    faults = []
    for top in sorted({folder.split("/")[0] for folder in folders}):
        for here, _, names in os.walk(os.path.join(source, top)):
            for name in names:
                if not name.endswith((".h", ".cpp", ".c", ".inc")):
                    continue
                path = os.path.relpath(os.path.join(here, name), source)
                room = room_of(path)
                if room is None:
                    faults.append(f"{path}: this folder belongs to no room of CMakeLists.txt")
                    continue
                with open(os.path.join(source, path), encoding="utf-8") as file:
                    text = file.read()
                for own, window in INCLUDE.findall(text):
                    if window and "windows" not in rooms[room][1]:
                        faults.append(f"{path}: {rooms[room][0]} may not include <{window}>")
                    target = room_of(own)
                    if target is None or target == room:
                        continue
                    is_closed = "programs" in rooms[target][1] and f"over-{rooms[target][0]}" not in rooms[room][1]
                    if target > room or is_closed:
                        faults.append(f'{path}: {rooms[room][0]} may not include "{own}" of {rooms[target][0]}')
    print("\n".join(faults), file=sys.stderr, end="\n" if faults else "")
    return 1 if faults else 0


if __name__ == "__main__":
    sys.exit(main(*sys.argv[1:]))
