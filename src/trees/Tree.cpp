#include "trees/Tree.h"

namespace trees {

Tree::Tree(std::unique_ptr<ANode> root, std::vector<Place> places)
    : _root(std::move(root)), _places(std::move(places)) {
    for (const Place& place : _places) {
        if (auto* node = dynamic_cast<IBackgroundNode*>(place.Node)) {
            _background.push_back(node);
        }
    }
}

void Tree::Stop() {
    _isRunning = false;
    if (_isAtWork) {
        _isStopped = true;
    } else {
        Interrupt();
    }
}

void Tree::Interrupt() {
    _isAtWork = true;
    for (IBackgroundNode* node : _background) {
        node->Cancel();
    }
    _root->Reset();
    _isAtWork = _isStopped = false;
}

void Tree::Update(float deltaTime) {
    if (!_isRunning) {
        return;
    }
    _isAtWork = true;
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
    _isAtWork = false;
}

} // namespace trees
