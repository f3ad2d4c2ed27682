#pragma once

#include "framework/dependency/diagnostics/DependencyGraph.h"

#include <iosfwd>

namespace Brindle::Dependency {

/// Writes a dependency graph as Markdown: what resolved what, then every node.
class DependencyGraphFormatter {
public:
    explicit DependencyGraphFormatter(const DependencyGraph& graph) : _graph(graph) {}

    void WriteTo(std::ostream& writer) const;

private:
    const DependencyGraph& _graph;
};

} // namespace Brindle::Dependency
