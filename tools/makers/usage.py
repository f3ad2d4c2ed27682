"""How the makers are called."""

import shutil
import sys


def arguments(about, known=(), needs={}):
    """Gives those of the call, when all are `known`. `needs` has programs with the Debian packages that bring them."""
    given = sys.argv[1:]
    if "--help" in given:
        print(about.strip())
        sys.exit()
    for argument in given:
        if argument not in known:
            sys.exit(f"'{argument}' means nothing here: --help says what does.")
    missing = sorted({package for program, package in needs.items() if not shutil.which(program)})
    if missing:
        sys.exit(f"Install first: {' '.join(missing)}")
    return given
