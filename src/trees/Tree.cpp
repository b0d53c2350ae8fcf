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
    if (_isInFrame) {
        _isStopped = true;
    } else {
        Interrupt();
    }
}

void Tree::Interrupt() {
    for (IBackgroundNode* node : _background) {
        node->Cancel();
    }
    _root->Reset();
}

void Tree::Update(float deltaTime) {
    if (!_isRunning) {
        return;
    }
    _isInFrame = true;
    for (IBackgroundNode* node : _background) {
        node->Advance(deltaTime);
    }
    if (_root->Status() != EStatus::Running) {
        _root->Reset();
    }
    _root->Execute(deltaTime);
    _isInFrame = false;
    if (std::exchange(_isStopped, false)) {
        Interrupt();
    }
}

} // namespace trees
