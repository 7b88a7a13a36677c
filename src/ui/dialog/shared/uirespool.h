#pragma once

#include "engine/core/node.h"

#include <set>
#include <unordered_map>

/// Clones of one node, to be taken and given back. It destroys them only when told to.
class UIResPool : public engine::Counted
{
public:
    using Node = engine::Node;

    /// The tags of the clones. Others write tags too, so the pool doesn't go by them.
    static constexpr char IN_USE_MARK[] = "<InUse>", NOT_IN_USE_MARK[] = "<NotInUse>";

    /// Free clones stand under the parent, if there is one.
    UIResPool(Node* parent, Node* oriObj) : mParent(parent), mOriObj(oriObj) {}

    /// A free clone or a new one, in the original's pose.
    engine::Ref<Node> GetRes(bool setActiveWhenInUse = true);
    engine::Ref<Node> CreateNewRes(Node* oriObj);
    void ResetRes(Node* res);
    void ReleaseRes(Node* res, bool resetParent = true);
    void ReleaseAllRes(bool resetParent = true);
    /// Destroys all clones; their entries stay, as missing ones.
    void ReleasePool();
    void DestroyRes(Node* obj);

    bool Contains(const Node* res) const;
    /// How many clones there are. Destroyed ones count too, as not in use, until they are forgotten.
    int GetResNum() const;
    bool IsAnyResInUse() const;
    bool IsAnyResNotInUse() const;
    void ForgetMissing();

    /// Changes the clone's tag and activity, but not what the pool knows of it.
    static void SetResInUse(Node* res, bool isInUse, bool setActiveWhenInUse);
    static bool IsResInUse(const Node* res);

private:
    struct Entry
    {
        engine::Ref<Node> node;
        bool isInUse = false;

        bool IsThere() const { return node && !node->IsMarked(); }
    };

    void Index(std::size_t place);

    engine::Ref<Node> mParent, mOriObj;
    std::vector<Entry> mLstRes;
    // A long rich text has many thousands of pieces, so nothing is found by a walk.
    std::unordered_map<const Node*, std::size_t> mPlaces;
    std::set<std::size_t> mFree;
};
