#pragma once

namespace trees {

class NodeTable;

/// Adds what trees of any subject need: composites, decorators, waits, chance and comparisons.
void AddGeneralNodes(NodeTable& nodes);

} // namespace trees
