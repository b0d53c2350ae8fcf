/*
 * Updates the background nodes first and then the root, which starts over once it is no longer
 * running. A stop requested by a node during the update is only noted, and carried out when the
 * nodes have returned.
 */
#include "trees/Tree.h"

namespace trees {

Tree::Tree(std::unique_ptr<ANode> root, std::vector<NamedNode> nodes)
    : _root(std::move(root)), _nodes(std::move(nodes)) {
    for (const NamedNode& named : _nodes) {
        if (auto* node = dynamic_cast<IBackgroundNode*>(named.Node)) {
            _background.push_back(node);
        }
    }
}

void Tree::Stop() {
    _isRunning = false;
    if (_isUpdating) {
        _isStopped = true;
    } else {
        Interrupt();
    }
}

void Tree::Interrupt() {
    // With this set, a Stop call from a node that is being cancelled or reset can't start a second
    // Interrupt.
    _isUpdating = true;
    for (IBackgroundNode* node : _background) {
        node->Cancel();
    }
    _root->Reset();
    _isUpdating = _isStopped = false;
}

void Tree::Update(float deltaTime) {
    if (!_isRunning) {
        return;
    }
    _isUpdating = true;
    for (IBackgroundNode* node : _background) {
        node->Advance(deltaTime);
    }
    if (!_isStopped) {
        if (_root->Status() != EStatus::Running) {
            _root->Reset();
        }
        _root->Execute(deltaTime);
    }
    if (_isStopped) {
        Interrupt();
    }
    _isUpdating = false;
}

} // namespace trees
