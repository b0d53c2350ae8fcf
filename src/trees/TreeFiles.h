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

/// The trees that designers write: the records of the category "Trees". In the text a node is
///     "IsTired"                                                     its name, or
///     {"WaitRandom": {"waitTimeMax": "$Pause"}}                     the name with its parameters, or
///     {"Sequence": ["IsTired", "Sleep"]}                            with its children, or
///     {"Sequence": {"Dynamic": true}, "Do": ["IsTired", "Sleep"]}   with both.
/// {"SubTree": "Sleep"} stands for the tree of another file, and "Place" in that file for the child that the other one
/// gives it: {"SubTree": "Day", "Do": ["Work"]}. What is wrong in a file is an error that names file and
/// place.
class TreeFiles {
public:
    TreeFiles(const core::IConfigReader& records, const NodeTable& nodes) : _records(records), _nodes(nodes) {}

    /// Checks everything but whether the variables are there that the trees' owners bring.
    void Check(const std::string& name) const;
    /// Checks everything with the variables of an owner, to which the tree's own are added.
    void Check(const std::string& name, Blackboard& variables) const;

    /// The nodes get their collaborators from the container. They keep to the variables, which must outlive the tree.
    std::unique_ptr<Tree> Make(const std::string& name, core::Container& collaborators, Blackboard& variables) const;

    /// What a file said when it was last read.
    struct Text {
        std::string text;
        std::shared_ptr<const core::JsonValue> root;
    };
    using Texts = core::Dictionary<std::string, Text>;

private:
    const core::IConfigReader& _records;
    const NodeTable& _nodes;
    mutable Texts _read; // all bots have the same few
};

} // namespace trees
