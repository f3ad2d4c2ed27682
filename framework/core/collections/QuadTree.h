#pragma once

// An index of rectangles in the plane, for any thread. Objects tell their bounds and when these change:
//
//     QuadTree tree({10, 10}, 8);
//     tree.Insert(&enemy);
//     for (IQuadObject* object : tree.Query({0, 0, 100, 50})) ...
//
// Each object is kept in the smallest node that holds it whole. Crowded nodes are split into quarters, empty ones are
// merged, and the root doubles towards objects outside it. y points down.

#include "framework/Forward.h"

#include "engine/base/Event.h"
#include "engine/base/Math.h"

#include <array>
#include <functional>
#include <memory>
#include <mutex>
#include <unordered_map>
#include <vector>

namespace Brindle::Collections {

struct QuadTreeRect {
    QuadTreeRect() = default;
    /// Raises an `ArgumentException` for a negative width or height.
    QuadTreeRect(double x, double y, double width, double height);

    double X = 0;
    double Y = 0;
    double Width = 0;
    double Height = 0;

    double Right() const { return X + Width; }
    double Bottom() const { return Y + Height; }

    bool operator==(const QuadTreeRect&) const = default;
    // Edges included.
    bool Contains(double x, double y) const { return x >= X && x <= Right() && y >= Y && y <= Bottom(); }
    bool Contains(const QuadTreeRect& rect) const;
    /// Rectangles that only touch don't.
    bool IntersectsWith(const QuadTreeRect& rect) const;
};

struct QuadTreeSize {
    double Width = 0;
    double Height = 0;
};

class IQuadObject {
public:
    virtual ~IQuadObject() = default;

    virtual QuadTreeRect Bounds() const = 0;
    /// Raised after the bounds have changed, on any thread, but not while the object is inserted or removed.
    virtual Event<>& BoundsChanged() = 0;
};

class QuadTree {
public:
    /// Of what a query finds.
    enum class Order { Any, Inserted };

    struct Node {
        QuadTreeRect Bounds;
        Node* Parent = nullptr;
        /// Those that fit into no quarter.
        std::vector<IQuadObject*> Objects = {};
        /// North-west, north-east, south-west and south-east; all or none.
        std::array<std::unique_ptr<Node>, 4> Children = {};

        bool HasChildNodes() const { return Children[0] != nullptr; }
    };

    /// Nodes aren't split into smaller ones than `minLeafSize`. Raises an `ArgumentException` unless both sides are
    /// positive.
    QuadTree(QuadTreeSize minLeafSize, size_t maxObjectsPerLeaf, Order order = Order::Any);
    ~QuadTree();
    QuadTree(const QuadTree&) = delete;
    QuadTree& operator=(const QuadTree&) = delete;

    /// The object must be removed before it goes. Raises an `ArgumentException` when it is there already or its bounds
    /// are no finite rectangle.
    void Insert(IQuadObject* quadObject);
    /// Raises a `KeyNotFoundException` when it isn't there.
    void Remove(IQuadObject* quadObject);

    /// The objects whose bounds overlap `bounds`.
    std::vector<IQuadObject*> Query(const QuadTreeRect& bounds) const;
    /// The same in a list of the caller's, emptied first.
    void QueryNonAlloc(const QuadTreeRect& bounds, std::vector<IQuadObject*>& results) const;

    size_t GetObjectCount() const;
    /// The root and its quarters; what lies below these does not count.
    size_t GetNodeCount() const;
    /// Counts the insertions from 0; -1 when the object isn't there, or the order is any.
    std::int64_t GetSortOrder(IQuadObject* quadObject) const;
    /// All nodes, each before its quarters. They are there until the tree changes.
    std::vector<const Node*> GetAllNodes() const;
    /// For debugging: hands `drawLine` the red outline of every node, lying flat, with the tree's y as the depth.
    void Draw(const std::function<void(Vector3 from, Vector3 to, const Color& color)>& drawLine) const;

private:
    struct Entry {
        QuadTree::Node* Node = nullptr;
        std::int64_t SortOrder = -1;
        Subscription BoundsChanged = {};
    };

    void Place(IQuadObject* object);
    void Insert(Node& node, IQuadObject* object, const QuadTreeRect& bounds);
    void Take(IQuadObject* object);
    void GrowTowards(const QuadTreeRect& bounds);
    bool Split(Node& node) const;
    void MergeUpwards(Node* node);
    void OnBoundsChanged(IQuadObject* object);

    const QuadTreeSize _minLeafSize;
    const size_t _maxObjectsPerLeaf;
    const Order _order;

    mutable std::recursive_mutex _mutex;
    std::unique_ptr<Node> _root;
    std::unordered_map<IQuadObject*, Entry> _entries;
    std::int64_t _nextSortOrder = 0;
};

} // namespace Brindle::Collections
