#include "framework/dependency/diagnostics/DependencyGraphFormatter.h"

#include "framework/core/utils/Unicode.h"

#include <cctype>
#include <ostream>
#include <set>

namespace Brindle::Dependency {
namespace {

using EdgeType = GraphNode::EdgeType;

/// What Markdown makes of a header, to lead there.
std::string AnchorOf(const std::string& header) {
    std::string anchor;
    for (const char c : ToLower(header))
        if (std::isalnum(static_cast<unsigned char>(c)) || c == '_' || c == '-' || c == ' ')
            anchor += c == ' ' ? '-' : c;
    return anchor;
}

/// Writes what one root has resolved, a level deeper each time.
class TreeWriter {
public:
    explicit TreeWriter(std::ostream& writer) : _writer(writer) {}

    void WriteTree(const GraphNode& node) {
        WriteHeader(node, "**");
        ++_level;
        if (_visited.insert(&node).second) {
            for (const GraphNode* resolved : node.GetEdges({EdgeType::Resolves}))
                WriteTree(*resolved);
            for (const GraphNode* consumed : node.GetEdges({EdgeType::Consumes}))
                WriteHeader(*consumed, "");
        } else {
            Indent() << "_Resolution Loop_\n";
        }
        --_level;
    }

private:
    std::ostream& Indent() { return _writer << std::string(static_cast<size_t>(_level) * 4, ' '); }

    void WriteHeader(const GraphNode& node, const char* decorator) {
        const std::string tag = node.GraphTag().empty() ? "" : " <" + node.GraphTag() + ">";
        Indent() << "1. " << decorator << "[" << node.TypeName() << tag << "](#" << AnchorOf(node.TypeName()) << ")"
                 << decorator << "\n";
    }

    std::ostream& _writer;
    std::set<const GraphNode*> _visited;
    int _level = 0;
};

} // namespace

void DependencyGraphFormatter::WriteTo(std::ostream& writer) const {
    writer << "# Resolution Tree\n";
    for (const GraphNode* root : _graph.RootNodes)
        TreeWriter(writer).WriteTree(*root);

    writer << "\n\n# Dependency Nodes\n";
    for (const GraphNode* node : _graph.SortedNodes())
        writer << "## " << node->TypeName() << "\n````\n" << node->ToString() << "````\n";
}

} // namespace Brindle::Dependency
