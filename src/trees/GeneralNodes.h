#pragma once

namespace trees {

class NodeTable;

/// Adds the nodes that any tree can use: composites, decorators, waits, random choices and comparisons.
void AddGeneralNodes(NodeTable& nodes);

} // namespace trees
