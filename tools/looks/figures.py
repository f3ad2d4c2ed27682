"""Figures stand for their costumes in small pictures, at rest."""

import re


def dressed(drawing, skin):
    """The drawing of a figure, with the parts of one skin only."""
    part = re.compile(r'  <g id="[^"]*"[^>]* data-skins="([^"]*)".*?\n  (?:</g>)+\n', re.DOTALL)
    return part.sub(lambda found: found[0] if skin in found[1].split() else "", drawing)
