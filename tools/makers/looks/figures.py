"""Figures stand for their costumes in small pictures, at rest."""

import re


def dressed(drawing, skins):
    """The drawing of a figure, with the parts of these skins only."""
    part = re.compile(r'  <g id="[^"]*"[^>]* data-skins="([^"]*)".*?\n  (?:</g>)+\n', re.DOTALL)
    return part.sub(lambda found: found[0] if set(skins.split()) & set(found[1].split()) else "", drawing)
