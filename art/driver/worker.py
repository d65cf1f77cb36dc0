"""One call in a fresh process, with a note of every source it used."""

import importlib
import os
import sys
import traceback
from pathlib import Path
from typing import NamedTuple

from .sources import ART, ROOT

OWN_MODULES = ('driver', '__main__', '__mp_main__')  # they decide when to draw, never what


class Outcome(NamedTuple):
    name: str
    sources: list  # below the project's root
    value: object = None
    error: str = None


def watch_reading():
    """Returns the set that collects, from now on, files opened to read and folders listed."""
    paths = set()

    def heard(event, arguments):
        reads = event == 'open' and not arguments[2] & (os.O_WRONLY | os.O_RDWR)
        if (reads or event in ('os.listdir', 'os.scandir')) and isinstance(
            arguments[0], (str, Path)
        ):
            paths.add(os.path.abspath(arguments[0]))

    sys.addaudithook(heard)
    return paths


def used_sources(read, scratch):
    """Modules count by their source file, whether or not it was found compiled."""
    modules = {
        module.__file__
        for name, module in sys.modules.items()
        if getattr(module, '__file__', None) and name.partition('.')[0] not in OWN_MODULES
    }
    paths = (Path(path) for path in read | modules)
    return sorted(
        str(path.relative_to(ROOT))
        for path in paths
        if path.is_relative_to(ROOT)
        and not path.is_relative_to(scratch)
        and not (path.is_relative_to(ART) and path.is_dir())  # importing lists these
    )


def described(error):
    """The message, and the innermost line of our own code that led to it."""
    frames = traceback.extract_tb(error.__traceback__)
    place = [frame for frame in frames if frame.filename.startswith(str(ART))][-1]
    where = f'{os.path.relpath(place.filename, ROOT)}:{place.lineno}'
    return f'{type(error).__name__}: {error} ({where})'


def run(task):
    """task: name, [module, function, arguments...], the driver's own folder, the job's folder."""
    name, (module, function, *arguments), scratch, folder = task
    read = watch_reading()
    try:
        value = getattr(importlib.import_module(module), function)(folder, *arguments)
    except Exception as error:  # one broken drawing must not stop the others
        return Outcome(name, [], error=described(error))
    return Outcome(name, used_sources(set(read), scratch), value)
