/*
 * Keeps objects in a tree of rectangles, so that a query can pass over regions it doesn't touch.
 * Place puts an object into the smallest existing node that holds its bounds wholly, growing the
 * root first when needed; Split divides full leaves, and MergeUpwards undoes this when objects
 * leave. The entries know the node of each object and must agree with the nodes' own lists. The
 * private helpers expect the mutex to be held by the public method or callback that calls them.
 */
#include "framework/core/collections/QuadTree.h"

#include "engine/base/Exception.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace Brindle::Collections {
namespace {

/// Beyond this the root could not grow any more.
constexpr double kMaxCoordinate = 1e100;

// NaN fails the comparison and is refused as infinity is; no root contains NaN bounds, so Place
// would grow it for ever.
bool IsUsable(const QuadTreeRect& rect) {
    const auto isNear = [](double value) { return std::abs(value) <= kMaxCoordinate; };
    return isNear(rect.X) && isNear(rect.Y) && isNear(rect.Width) && isNear(rect.Height) && rect.Width >= 0 &&
           rect.Height >= 0;
}

/// This node, and while `visit` says so those below it.
template <class Node, class Visit>
void Walk(Node& node, const Visit& visit) {
    if (!visit(node) || !node.HasChildNodes())
        return;
    for (const auto& child : node.Children)
        Walk<Node>(*child, visit);
}

} // namespace

QuadTreeRect::QuadTreeRect(double x, double y, double width, double height) : X(x), Y(y), Width(width), Height(height) {
    if (width < 0 || height < 0)
        throw ArgumentException("width and height must be non-negative.");
}

bool QuadTreeRect::Contains(const QuadTreeRect& rect) const {
    return rect.X >= X && rect.Right() <= Right() && rect.Y >= Y && rect.Bottom() <= Bottom();
}

bool QuadTreeRect::IntersectsWith(const QuadTreeRect& rect) const {
    return X < rect.Right() && rect.X < Right() && Y < rect.Bottom() && rect.Y < Bottom();
}

QuadTree::QuadTree(QuadTreeSize minLeafSize, size_t maxObjectsPerLeaf, Order order)
    : _minLeafSize(minLeafSize), _maxObjectsPerLeaf(maxObjectsPerLeaf), _order(order) {
    // Written as a negation so that NaN, which is not greater than 0, is refused too.
    if (!(minLeafSize.Width > 0 && minLeafSize.Height > 0) || !IsUsable({0, 0, minLeafSize.Width, minLeafSize.Height}))
        throw ArgumentException("Width and height of a leaf must be positive.");
}

QuadTree::~QuadTree() = default;

void QuadTree::Insert(IQuadObject* quadObject) {
    std::lock_guard lock(_mutex);
    if (!IsUsable(quadObject->Bounds()))
        throw ArgumentException("The bounds of an object must be a finite rectangle.");
    // The entry must exist before Place, which stores the node in it.
    const auto [entry, isNew] = _entries.try_emplace(quadObject);
    if (!isNew)
        throw ArgumentException("The object is in the tree already.");
    if (_order == Order::Inserted)
        entry->second.SortOrder = _nextSortOrder++;
    entry->second.BoundsChanged =
        quadObject->BoundsChanged().Subscribe([this, quadObject] { OnBoundsChanged(quadObject); });
    Place(quadObject);
}

void QuadTree::Remove(IQuadObject* quadObject) {
    std::lock_guard lock(_mutex);
    const auto entry = _entries.find(quadObject);
    if (entry == _entries.end())
        throw KeyNotFoundException("QuadObject not found in dictionary for removal");
    Node* parent = entry->second.Node->Parent;
    Take(quadObject);
    _entries.erase(entry);
    MergeUpwards(parent);
}

/// Puts the object where its bounds belong, in a root that holds them.
void QuadTree::Place(IQuadObject* object) {
    const QuadTreeRect bounds = object->Bounds();
    if (!_root) {
        // Equal counts of leaves both ways, enough for the larger need: 25 by 5 with leaves of 10
        // by 10 takes 3, giving a root of 30 by 30.
        const double leaves = std::max(
            {1.0, std::ceil(bounds.Width / _minLeafSize.Width), std::ceil(bounds.Height / _minLeafSize.Height)});
        const QuadTreeRect square{bounds.X, bounds.Y, leaves * _minLeafSize.Width, leaves * _minLeafSize.Height};
        _root = std::make_unique<Node>(Node{square});
    }
    while (!_root->Bounds.Contains(bounds))
        GrowTowards(bounds);
    Insert(*_root, object, bounds);
}

void QuadTree::Insert(Node& node, IQuadObject* object, const QuadTreeRect& bounds) {
    // A full leaf divides first and deals its objects out anew; the exchange empties the list,
    // since Insert may add to it during the loop. Where Split refuses, the leaf takes more than
    // the limit.
    if (!node.HasChildNodes() && node.Objects.size() >= _maxObjectsPerLeaf && Split(node))
        for (IQuadObject* other : std::exchange(node.Objects, {}))
            Insert(node, other, other->Bounds());
    // What crosses the line between quarters fits none and stays in this node, so inner nodes hold
    // objects too.
    if (node.HasChildNodes())
        for (const auto& child : node.Children)
            if (child->Bounds.Contains(bounds))
                return Insert(*child, object, bounds);
    node.Objects.push_back(object);
    _entries.at(object).Node = &node;
}

// The entry still names the old node afterwards, so Place or erasing the entry has to follow.
void QuadTree::Take(IQuadObject* object) { std::erase(_entries.at(object).Node->Objects, object); }

/// The old root becomes a quarter of a new one.
void QuadTree::GrowTowards(const QuadTreeRect& bounds) {
    // Doubles the root towards the side where the bounds lie. A root of 10 by 10 at (0, 0) and
    // bounds at (12, -3) give a root of 20 by 20 at (0, -10), with the old one as child 2.
    const auto [x, y, width, height] = _root->Bounds;
    const bool isWest = x < bounds.X;
    const bool isNorth = y < bounds.Y;
    const QuadTreeRect doubled{isWest ? x : x - width, isNorth ? y : y - height, 2 * width, 2 * height};
    auto root = std::make_unique<Node>(Node{doubled});
    // Can't be refused: the quarters are as large as the old root, which measures at least one
    // leaf.
    Split(*root);
    _root->Parent = root.get();
    root->Children[(isNorth ? 0 : 2) + (isWest ? 0 : 1)] = std::move(_root);
    _root = std::move(root);
}

/// False when the quarters would be too small.
bool QuadTree::Split(Node& node) const {
    const auto [x, y, width, height] = node.Bounds;
    const double halfWidth = width / 2;
    const double halfHeight = height / 2;
    if (halfWidth < _minLeafSize.Width || halfHeight < _minLeafSize.Height)
        return false;
    for (size_t i = 0; i < node.Children.size(); ++i) {
        const QuadTreeRect quarter{i % 2 ? x + halfWidth : x, i / 2 ? y + halfHeight : y, halfWidth, halfHeight};
        node.Children[i] = std::make_unique<Node>(Node{quarter, &node});
    }
    return true;
}

/// Takes up the objects below `node`, and in turn below those above it, where they are few enough for one leaf.
void QuadTree::MergeUpwards(Node* node) {
    for (; node; node = node->Parent) {
        std::vector<IQuadObject*> all;
        Walk(*node, [&](Node& each) {
            all.insert(all.end(), each.Objects.begin(), each.Objects.end());
            // Once the limit is passed, nothing below this node is gathered. If it never is, the
            // walk has reached every node, so no object is lost when the children go.
            return all.size() <= _maxObjectsPerLeaf;
        });
        // The nodes above hold these objects as well, so they would be too full too.
        if (all.size() > _maxObjectsPerLeaf)
            return;
        for (IQuadObject* object : all)
            _entries.at(object).Node = node;
        node->Objects = std::move(all);
        node->Children = {};
    }
}

void QuadTree::OnBoundsChanged(IQuadObject* object) {
    std::lock_guard lock(_mutex);
    const auto entry = _entries.find(object);
    if (entry == _entries.end() || !IsUsable(object->Bounds()))
        return;
    Node* node = entry->second.Node;
    // In an inner node the object may fit a quarter now, so it is placed again even when still
    // inside.
    if (node->Bounds.Contains(object->Bounds()) && !node->HasChildNodes())
        return;
    Take(object);
    Place(object);
    // Place adds nodes but frees only a fresh quarter, so this node is still valid. Its parent is
    // read only now because a former root may have gained one.
    MergeUpwards(node->Parent);
}

std::vector<IQuadObject*> QuadTree::Query(const QuadTreeRect& bounds) const {
    std::vector<IQuadObject*> results;
    QueryNonAlloc(bounds, results);
    return results;
}

void QuadTree::QueryNonAlloc(const QuadTreeRect& bounds, std::vector<IQuadObject*>& results) const {
    std::lock_guard lock(_mutex);
    results.clear();
    if (_root)
        Walk(std::as_const(*_root), [&](const Node& node) {
            // A node's objects were placed inside its bounds, and its children lie there too, so a
            // miss here rules out the whole branch.
            if (!bounds.IntersectsWith(node.Bounds))
                return false;
            std::copy_if(node.Objects.begin(), node.Objects.end(), std::back_inserter(results),
                         [&](const IQuadObject* object) { return bounds.IntersectsWith(object->Bounds()); });
            return true;
        });
    if (_order == Order::Inserted)
        std::sort(results.begin(), results.end(), [this](IQuadObject* a, IQuadObject* b) {
            return _entries.at(a).SortOrder < _entries.at(b).SortOrder;
        });
}

size_t QuadTree::GetObjectCount() const {
    std::lock_guard lock(_mutex);
    return _entries.size();
}

size_t QuadTree::GetNodeCount() const {
    std::lock_guard lock(_mutex);
    if (!_root)
        return 0;
    return _root->HasChildNodes() ? 1 + _root->Children.size() : 1;
}

std::int64_t QuadTree::GetSortOrder(IQuadObject* quadObject) const {
    std::lock_guard lock(_mutex);
    const auto entry = _entries.find(quadObject);
    return entry == _entries.end() ? -1 : entry->second.SortOrder;
}

// The pointers outlive the lock but not the nodes: a later merge frees those below the merged one.
std::vector<const QuadTree::Node*> QuadTree::GetAllNodes() const {
    std::lock_guard lock(_mutex);
    std::vector<const Node*> nodes;
    if (_root)
        Walk(std::as_const(*_root), [&](const Node& node) {
            nodes.push_back(&node);
            return true;
        });
    return nodes;
}

void QuadTree::Draw(const std::function<void(Vector3, Vector3, const Color&)>& drawLine) const {
    constexpr Color kRed{1, 0, 0, 1};
    // The tree's y becomes the third coordinate; the second stays 0.
    const auto at = [](double x, double y) { return Vector3{static_cast<float>(x), 0, static_cast<float>(y)}; };
    std::lock_guard lock(_mutex);
    if (_root)
        Walk(std::as_const(*_root), [&](const Node& node) {
            const auto [x, y, width, height] = node.Bounds;
            drawLine(at(x, y), at(x + width, y), kRed);
            drawLine(at(x, y), at(x, y + height), kRed);
            drawLine(at(x, y + height), at(x + width, y + height), kRed);
            drawLine(at(x + width, y + height), at(x + width, y), kRed);
            return true;
        });
}

} // namespace Brindle::Collections
