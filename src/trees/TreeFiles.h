#pragma once

#include "core/collections/Dictionary.h"
#include "core/config/JsonText.h"
#include "trees/Tree.h"

#include <memory>
#include <string>

namespace core {
class Container;
class IConfigReader;
} // namespace core

namespace trees {

class Blackboard;
class NodeTable;

/// Loads the trees that designers write: the records in the category "Trees". A node is written as
///     "IsTired"                                                     its name, or
///     {"WaitRandom": {"waitTimeMax": "$Pause"}}                     its name with parameters, or
///     {"Sequence": ["IsTired", "Sleep"]}                            its name with children, or
///     {"Sequence": {"Dynamic": true}, "Do": ["IsTired", "Sleep"]}   both.
/// {"SubTree": "Sleep"} includes the tree from another file. It can also pass one child, which replaces the word
/// "Place" in that file: {"SubTree": "Day", "Do": ["Work"]}. Mistakes in a file cause errors that name the file and the
/// location.
class TreeFiles {
public:
    TreeFiles(const core::IConfigReader& records, const NodeTable& nodes) : _records(records), _nodes(nodes) {}

    /// Checks the whole tree, but not whether the owner's variables exist.
    void Check(const std::string& name) const;
    /// Checks the whole tree with the variables of an owner, and adds the tree's own variables to them.
    void Check(const std::string& name, Blackboard& variables) const;

    /// Creates a tree. Its nodes get their dependencies from the container, and refer to the variables, which must
    /// outlive the tree.
    std::unique_ptr<Tree> Make(const std::string& name, core::Container& container, Blackboard& variables) const;

    /// The contents of a file when it was last read.
    struct Text {
        std::string text;
        std::shared_ptr<const core::JsonValue> root;
    };
    using Texts = core::Dictionary<std::string, Text>;

private:
    const core::IConfigReader& _records;
    const NodeTable& _nodes;
    mutable Texts _read; // cached, because all bots use the same few files
};

} // namespace trees
