#pragma once

#include "trees/Nodes.h"

#include <string_view>

namespace trees {

/// Decides for one owner. While it runs, its root begins anew whenever it has ended.
class Tree {
public:
    /// A node as the tree's file shows it.
    struct Place {
        std::string_view Name;
        ANode* Node = nullptr;
    };

    /// The places are in the order of the file, the root's first.
    Tree(std::unique_ptr<ANode> root, std::vector<Place> places);

    void Start() { _isRunning = true; }
    /// Interrupts what runs, and what would have run later; asked for by one of its own nodes, at the end of the frame.
    void Stop();

    /// Runs one frame.
    void Update(float deltaTime);

    /// The nodes with their last answers, for pictures of what the owner is at.
    const std::vector<Place>& Places() const { return _places; }

private:
    void Interrupt();

    std::unique_ptr<ANode> _root;
    std::vector<Place> _places;
    std::vector<IBackgroundNode*> _background;
    bool _isRunning = false;
    bool _isAtWork = false;  // nodes run, or are interrupted
    bool _isStopped = false; // meanwhile
};

} // namespace trees
