#pragma once

/// Prints what nothing in the shipped game uses: components and operations that no template or code names, fields that
/// no template sets, and columns of the configuration that no code reads. A place to look, not a verdict.
void PrintUnused();
