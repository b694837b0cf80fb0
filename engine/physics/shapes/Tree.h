/*
 * Keeps items in a binary tree of axis-aligned boxes: leaves hold the items, and each branch has
 * two children and bounds that enclose both. Add, Remove and Move go through Insert and Detach,
 * which hand over to Refit; that climbs towards the root, renews bounds and lets Rotate improve
 * the shape. Overlap and Cast go down from the root with a stack of their own and leave out
 * subtrees that miss. Nodes refer to each other by index into one vector, so a leaf number stays
 * good until its removal, while a reference to a node may die whenever a node is taken.
 */
#pragma once
// Finds what lies in a region: boxes within boxes, kept balanced while things come, go and move.
#include "engine/core/Maths.h"

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <utility>
#include <vector>

namespace engine::physics {

struct Box {
    Vec3 Min{0}, Max{0};

    static Box Around(Vec3 center, Vec3 halfSize) { return {center - halfSize, center + halfSize}; }
    // The comparisons are inclusive: boxes that share only a face overlap, such as 0 to 1 and 1 to
    // 2.
    bool Overlaps(const Box& other) const {
        return Min.x <= other.Max.x && Min.y <= other.Max.y && Min.z <= other.Max.z && other.Min.x <= Max.x &&
               other.Min.y <= Max.y && other.Min.z <= Max.z;
    }
    bool Contains(const Box& other) const {
        return Min.x <= other.Min.x && Min.y <= other.Min.y && Min.z <= other.Min.z && other.Max.x <= Max.x &&
               other.Max.y <= Max.y && other.Max.z <= Max.z;
    }
    bool operator==(const Box&) const = default;
    // The smallest box around both, not a sum of coordinates.
    friend Box operator+(const Box& a, const Box& b) { return {glm::min(a.Min, b.Min), glm::max(a.Max, b.Max)}; }
    Vec3 Center() const { return (Min + Max) * 0.5f; }
    Vec3 HalfSize() const { return (Max - Min) * 0.5f; }
    Box Grown(Vec3 by) const { return {Min - by, Max + by}; }
    // The cost that Insert and Rotate compare; half the surface is enough for that. A box of 1 by
    // 2 by 3 gives 2 + 6 + 3 = 11.
    float HalfSurface() const {
        const Vec3 size = Max - Min;
        return size.x * size.y + size.y * size.z + size.z * size.x;
    }
};

/// `T` is a pointer.
template <class T>
class Tree {
public:
    using Leaf = int32_t;
    static constexpr Leaf None = -1;

    Leaf Add(T item, const Box& bounds);
    void Remove(Leaf leaf);
    /// With some slack, a share of its size, it is also found beside its bounds, and moves cheaply.
    void Move(Leaf leaf, const Box& exact, float slack = 0);
    // The reference points into the vector, so it must not be kept across an Add. After a Move
    // with slack these bounds are wider than the item.
    const Box& BoundsOf(Leaf leaf) const { return _nodes[leaf].Bounds; }

    /// Calls `visit(item)` for each one whose bounds touch the region.
    template <class Visit>
    void Overlap(const Box& region, Visit&& visit) const;
    /// Follows a box of half size `grown` along a line, near things first. `visit(item)` may shorten `length`.
    template <class Visit>
    void Cast(Vec3 from, Vec3 direction, Vec3 grown, const float& length, Visit&& visit) const;

private:
    struct Node {
        Box Bounds;
        int32_t Parent = None;  // also the next free node
        int32_t Left = None;    // none for a leaf
        int32_t Right = None;
        T Item{};
        bool IsLeaf() const { return Left == None; }
    };

    int32_t Take();
    void Insert(int32_t leaf, int32_t at);
    void Detach(int32_t leaf);
    void Refit(int32_t from);
    void Rotate(int32_t node);
    void Swap(int32_t upper, int32_t child, int32_t sibling, int32_t grandchild);
    // The link in the parent that leads to this node. It needs a parent, and that Parent must
    // still be the old one, so links are replaced before Parent is overwritten.
    int32_t& SlotOf(int32_t node) {
        Node& parent = _nodes[_nodes[node].Parent];
        return parent.Left == node ? parent.Left : parent.Right;
    }

    std::vector<Node> _nodes;
    // The free nodes form a list that starts at `_free` and runs on through Parent.
    int32_t _root = None, _free = None;
};

// Reuses a freed node, wiped clean, before it lets the vector grow. Growing moves all nodes, so
// hold no Node reference across this call.
template <class T>
int32_t Tree<T>::Take() {
    if (_free == None) {
        _nodes.emplace_back();
        return int32_t(_nodes.size()) - 1;
    }
    const int32_t node = _free;
    _free = _nodes[node].Parent;
    _nodes[node] = {};
    return node;
}

template <class T>
typename Tree<T>::Leaf Tree<T>::Add(T item, const Box& bounds) {
    const int32_t leaf = Take();
    _nodes[leaf].Bounds = bounds;
    _nodes[leaf].Item = item;
    Insert(leaf, _root);
    return leaf;
}

template <class T>
void Tree<T>::Remove(Leaf leaf) {
    // Detach first: it finds the branch through Parent, which then becomes the link in the free
    // list.
    Detach(leaf);
    _nodes[leaf].Parent = _free;
    _free = leaf;
}

template <class T>
void Tree<T>::Move(Leaf leaf, const Box& exact, float slack) {
    // Still inside the widened box: the tree need not change. Without slack the bounds are renewed
    // each time.
    if (slack > 0 && _nodes[leaf].Bounds.Contains(exact)) return;
    // With a half size of 1 and a slack of 0.2, each side moves out by 0.2.
    const Box bounds = exact.Grown(exact.HalfSize() * slack);
    // What moves a little stays near its old neighbours.
    const int32_t branch = _nodes[leaf].Parent;
    int32_t home = branch;
    while (home != None && !_nodes[home].Bounds.Contains(bounds)) home = _nodes[home].Parent;
    // The parent has room for the new bounds, so the leaf keeps its place and only the boxes above
    // are renewed.
    if (home == branch && home != None) {
        _nodes[leaf].Bounds = bounds;
        Refit(branch);
        return;
    }
    Detach(leaf);
    _nodes[leaf].Bounds = bounds;
    // `home` is no longer the parent here, so Detach has not freed it. `_root` must be read after
    // Detach, which may have replaced it.
    Insert(leaf, home == None ? _root : home);
}

/// Goes down from `at` to where the new leaf makes the tree grow least.
template <class T>
void Tree<T>::Insert(int32_t leaf, int32_t at) {
    const Box bounds = _nodes[leaf].Bounds;
    if (at == None) {
        _root = leaf;
        _nodes[leaf].Parent = None;
        return;
    }
    while (!_nodes[at].IsLeaf()) {
        const Node& node = _nodes[at];
        const float own = node.Bounds.HalfSurface(), joined = (node.Bounds + bounds).HalfSurface();
        // Going into a child costs what this node grows by, plus what the child grows by, or the
        // whole new branch if the child is a leaf. Say this node would grow from 10 to 12: a leaf
        // that makes 4 with the newcomer costs 2 + 4 = 6, a branch that grows from 6 to 11 costs 2
        // + 5 = 7, so the leaf is chosen. Stopping here would cost 12.
        auto costBelow = [&](int32_t child) {
            const Box& box = _nodes[child].Bounds;
            const float grown = (box + bounds).HalfSurface();
            return joined - own + (_nodes[child].IsLeaf() ? grown : grown - box.HalfSurface());
        };
        const float left = costBelow(node.Left), right = costBelow(node.Right);
        if (joined < left && joined < right) break;
        at = left < right ? node.Left : node.Right;
    }
    const int32_t branch = Take();
    Node& node = _nodes[branch];
    node.Parent = _nodes[at].Parent;
    node.Left = at;
    node.Right = leaf;
    if (node.Parent == None)
        _root = branch;
    else
        SlotOf(at) = branch;
    // Only now, since SlotOf(at) above still needed the old parent.
    _nodes[at].Parent = _nodes[leaf].Parent = branch;
    Refit(branch);
}

// The sibling moves up into the place of the branch, and the branch is freed. The leaf itself is
// not: its Parent is stale until the caller sets it.
template <class T>
void Tree<T>::Detach(int32_t leaf) {
    const int32_t branch = _nodes[leaf].Parent;
    if (branch == None) {
        _root = None;
        return;
    }
    const int32_t sibling = _nodes[branch].Left == leaf ? _nodes[branch].Right : _nodes[branch].Left;
    const int32_t above = _nodes[branch].Parent;
    if (above == None)
        _root = sibling;
    else
        SlotOf(branch) = sibling;
    _nodes[sibling].Parent = above;
    _nodes[branch].Parent = _free;
    _free = branch;
    Refit(above);
}

template <class T>
void Tree<T>::Refit(int32_t at) {
    for (; at != None; at = _nodes[at].Parent) {
        Node& node = _nodes[at];
        // Rotate rearranges only what lies below, so these bounds still hold afterwards and can be
        // compared with the old ones.
        const Box before = std::exchange(node.Bounds, _nodes[node.Left].Bounds + _nodes[node.Right].Bounds);
        Rotate(at);
        if (node.Bounds == before) return;  // those above don't notice
    }
}

/// Swaps a child with a grandchild where that makes the other child smaller.
template <class T>
void Tree<T>::Rotate(int32_t at) {
    const int32_t left = _nodes[at].Left, right = _nodes[at].Right;
    // Starting at zero means that a swap must truly gain something. If the sibling has 12 now and
    // would have 9 with the child in place of one of its own, the gain is 3.
    float best = 0;
    int32_t bestChild = None, bestSibling = None, bestGrandchild = None;
    auto consider = [&](int32_t child, int32_t sibling) {
        const Node& other = _nodes[sibling];
        if (other.IsLeaf()) return;
        const float now = other.Bounds.HalfSurface();
        for (const auto& [down, stays] : {std::pair{other.Left, other.Right}, {other.Right, other.Left}}) {
            const float gain = now - (_nodes[child].Bounds + _nodes[stays].Bounds).HalfSurface();
            if (gain <= best) continue;
            best = gain;
            bestChild = child;
            bestSibling = sibling;
            bestGrandchild = down;
        }
    };
    consider(left, right);
    consider(right, left);
    if (bestChild != None) Swap(at, bestChild, bestSibling, bestGrandchild);
}

template <class T>
void Tree<T>::Swap(int32_t upper, int32_t child, int32_t sibling, int32_t grandchild) {
    // While the grandchild's Parent is still the sibling; the Parents follow below. Only the
    // sibling's bounds change, as the upper node keeps the same leaves.
    SlotOf(grandchild) = child;
    (_nodes[upper].Left == child ? _nodes[upper].Left : _nodes[upper].Right) = grandchild;
    _nodes[child].Parent = sibling;
    _nodes[grandchild].Parent = upper;
    Node& node = _nodes[sibling];
    node.Bounds = _nodes[node.Left].Bounds + _nodes[node.Right].Bounds;
}

template <class T>
template <class Visit>
void Tree<T>::Overlap(const Box& region, Visit&& visit) const {
    if (_root == None) return;
    // A branch gives up its entry and puts in two, so the stack grows by at most one for each
    // level. It holds indices, so `visit` must not change the tree.
    int32_t stack[128];
    int height = 0;
    stack[height++] = _root;
    while (height) {
        const Node& node = _nodes[stack[--height]];
        if (!node.Bounds.Overlaps(region)) continue;
        if (node.IsLeaf()) {
            visit(node.Item);
        } else if (height + 2 <= 128) {
            stack[height++] = node.Right;
            stack[height++] = node.Left;
        }
    }
}

template <class T>
template <class Visit>
void Tree<T>::Cast(Vec3 from, Vec3 direction, Vec3 grown, const float& length, Visit&& visit) const {
    if (_root == None) return;
    Vec3 inverse;
    // A very large number instead of infinity: a start right on a side of the box would otherwise
    // give zero times infinity, which is not a number.
    for (int i = 0; i < 3; ++i)
        inverse[i] = std::abs(direction[i]) > 1e-12f ? 1 / direction[i] : std::copysign(1e12f, direction[i]);
    constexpr float Missed = 3e38f;
    // Growing the box by the half size lets the moving box be treated as a point. With a box from
    // 4 to 6 along x, grown by 1, and a start at 0 in direction x, it enters at 3 and leaves at 7.
    // A start inside gives 0.
    auto enter = [&](int32_t index) {
        const Box& box = _nodes[index].Bounds;
        const Vec3 a = (box.Min - grown - from) * inverse, b = (box.Max + grown - from) * inverse;
        const Vec3 in = glm::min(a, b), out = glm::max(a, b);
        const float first = std::max({in.x, in.y, in.z, 0.f}), last = std::min({out.x, out.y, out.z, length});
        return first <= last ? first : Missed;
    };
    struct Entry {
        int32_t Node;
        float At;
    } stack[128];
    int height = 0;
    if (const float at = enter(_root); at != Missed) stack[height++] = {_root, at};
    while (height) {
        const Entry entry = stack[--height];
        // `visit` may have shortened `length` since this entry was put in.
        if (entry.At > length) continue;
        const Node& node = _nodes[entry.Node];
        if (node.IsLeaf()) {
            visit(node.Item);
            continue;
        }
        Entry near{node.Left, enter(node.Left)}, far{node.Right, enter(node.Right)};
        if (near.At > far.At) std::swap(near, far);
        if (height + 2 > 128) continue;
        // The farther one goes in first, so that the nearer one comes out first and may shorten
        // the rest.
        if (far.At != Missed) stack[height++] = far;
        if (near.At != Missed) stack[height++] = near;
    }
}

}  // namespace engine::physics
