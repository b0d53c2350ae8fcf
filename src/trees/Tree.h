#pragma once

#include "trees/Nodes.h"

#include <string_view>

namespace trees {

/// A behaviour tree for a single owner. While the tree runs, its root restarts whenever it ends.
class Tree {
public:
    /// A node and its name in the tree's file.
    struct NamedNode {
        std::string_view Name;
        ANode* Node = nullptr;
    };

    /// The nodes are in the order of the file, with the root first.
    Tree(std::unique_ptr<ANode> root, std::vector<NamedNode> nodes);

    void Start() { _isRunning = true; }
    /// Interrupts all running nodes and cancels all timers. If one of the tree's own nodes calls this, it takes effect
    /// at the end of the frame.
    void Stop();

    /// Runs the tree for one frame.
    void Update(float deltaTime);

    /// All nodes with their latest status, to display what the owner is doing.
    const std::vector<NamedNode>& Nodes() const { return _nodes; }

private:
    void Interrupt();

    std::unique_ptr<ANode> _root;
    std::vector<NamedNode> _nodes;
    std::vector<IBackgroundNode*> _background;
    bool _isRunning = false;
    bool _isUpdating = false; // whether nodes are being run or interrupted right now
    bool _isStopped = false;  // whether Stop was called by one of the nodes
};

} // namespace trees
