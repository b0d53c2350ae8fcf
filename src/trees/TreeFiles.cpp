#include "trees/TreeFiles.h"

#include "core/config/IConfigReader.h"
#include "trees/NodeTable.h"

#include <algorithm>

namespace trees {

using core::JsonNode;

std::optional<std::string> detail::VariableName(const JsonNode& value) {
    if (value.IsText() && value.Text().starts_with('$')) {
        return value.Text().substr(1);
    }
    return {};
}

namespace {

/// Reads a file and all files that it includes. Without a container, only checks them and creates no nodes. A tree that
/// is meant to be included in others may contain a "Place", which the including file fills.
class Reader {
public:
    Reader(const core::IConfigReader& records, TreeFiles::Texts& texts, const NodeTable& nodes,
           core::Container* container, Blackboard& variables, bool isFragment = false)
        : _records(records),
          _texts(texts),
          _nodes(nodes),
          _container(container),
          _variables(variables),
          _isFragment(isFragment) {}

    std::unique_ptr<ANode> ReadFile(const std::string& name) {
        const std::string source = "Trees/" + name;
        const auto bytes = _records.GetRawData(name, "Trees");
        const std::string_view text(reinterpret_cast<const char*>(bytes.data()), bytes.size());
        TreeFiles::Text& known = _texts.GetOrAdd(name);
        if (!known.root || known.text != text) {
            known = {std::string(text), std::make_shared<const core::JsonValue>(core::ParseJson(text, source))};
        }
        const auto root = known.root; // shares ownership, because reading included files may move or replace `known`
        _open.push_back(name);
        auto node = ReadNode(JsonNode(*root, source));
        _open.pop_back();
        return node;
    }

    std::vector<Tree::NamedNode> TakeNodes() { return std::move(_namedNodes); }

private:
    struct PassedChild {
        JsonNode include;             // the name of the included file, in which "Place" marks where the child goes
        std::optional<JsonNode> node; // the node that fills the "Place" in the included file; nullopt if there is none
    };

    std::unique_ptr<ANode> ReadNode(const JsonNode& text) {
        if (text.IsText()) {
            return text.Text() == "Place" ? ReadPlace(text) : ReadKind(text, text.Text(), {}, {});
        }
        const auto children = text.Find("Do");
        if (text.MemberCount() != (children ? 2 : 1) || text.MemberKey(0) == "Do") {
            text.Fail("expected a node's name with its parameters, optionally followed by its children under \"Do\"");
        }
        const std::string& name = text.MemberKey(0);
        const JsonNode content = text.Member(0);
        if (name == "SubTree") {
            return ReadSubTree(content, children);
        }
        if (content.IsList() && !children) {
            return ReadKind(text, name, {}, content);
        }
        return ReadKind(text, name, content, children);
    }

    /// Reads the child passed by the including file. That child may itself contain a "Place", which the next file up
    /// fills.
    std::unique_ptr<ANode> ReadPlace(const JsonNode& text) {
        if (_passedChildren.empty() && _isFragment) {
            return nullptr;
        }
        if (_passedChildren.empty()) {
            text.Fail("a \"Place\" can only be filled in an included tree");
        }
        const PassedChild passed = _passedChildren.back();
        if (!passed.node) {
            passed.include.Fail("'" + passed.include.Text() + "' needs a node under \"Do\" to fill its \"Place\"");
        }
        _passedChildren.pop_back();
        auto node = ReadNode(*passed.node);
        _passedChildren.push_back(passed);
        return node;
    }

    std::unique_ptr<ANode> ReadSubTree(const JsonNode& name, const std::optional<JsonNode>& children) {
        if (children && children->ItemCount() != 1) {
            name.Fail("expected exactly one child");
        }
        if (std::ranges::find(_open, name.Text()) != _open.end()) {
            name.Fail("the tree contains itself");
        }
        try {
            _records.GetRawData(name.Text(), "Trees");
        } catch (const core::KeyNotFoundError& error) {
            name.Fail(error.what());
        }
        _passedChildren.push_back({name, children ? std::optional(children->Item(0)) : std::nullopt});
        auto node = ReadFile(name.Text());
        _passedChildren.pop_back();
        return node;
    }

    std::unique_ptr<ANode> ReadKind(const JsonNode& text, const std::string& name,
                                    const std::optional<JsonNode>& parameters,
                                    const std::optional<JsonNode>& children) {
        const NodeKind* kind = _nodes.Find(name);
        if (!kind) {
            text.Fail("unknown node '" + name + "'");
        }
        NodeKind::Instance instance = _container ? kind->make(*_container) : NodeKind::Instance{};
        if (parameters) {
            ReadParameters(*parameters, *kind, instance.parameters);
        }
        const size_t count = children ? children->ItemCount() : 0;
        if (count < kind->minChildren || count > kind->maxChildren) {
            text.Fail(core::Format("'{0}' can't have {1} children", name, count));
        }
        _namedNodes.push_back({kind->name, instance.node.get()});
        for (size_t i = 0; i < count; ++i) {
            auto child = ReadNode(children->Item(i));
            if (instance.node) {
                static_cast<AComposite&>(*instance.node).Add(std::move(child));
            }
        }
        return std::move(instance.node);
    }

    void ReadParameters(const JsonNode& text, const NodeKind& kind, void* node) {
        for (size_t i = 0; i < text.MemberCount(); ++i) {
            const auto found = std::ranges::find(kind.parameters, text.MemberKey(i), &detail::Parameter::name);
            if (found == kind.parameters.end()) {
                text.Fail(core::Format("'{0}' has no parameter '{1}'", kind.name, text.MemberKey(i)));
            }
            found->read(text.Member(i), _variables, node);
        }
    }

    const core::IConfigReader& _records;
    TreeFiles::Texts& _texts; // cached files
    const NodeTable& _nodes;
    core::Container* _container;
    Blackboard& _variables;
    bool _isFragment;
    std::vector<std::string> _open;           // the current file and those that include it
    std::vector<PassedChild> _passedChildren; // the child passed to each included file in `_open`
    std::vector<Tree::NamedNode> _namedNodes;
};

} // namespace

void TreeFiles::Check(const std::string& name) const {
    Blackboard variables;
    Reader(_records, _read, _nodes, nullptr, variables, true).ReadFile(name);
}

void TreeFiles::Check(const std::string& name, Blackboard& variables) const {
    Reader(_records, _read, _nodes, nullptr, variables).ReadFile(name);
    variables.Complete();
    Reader(_records, _read, _nodes, nullptr, variables).ReadFile(name);
}

std::unique_ptr<Tree> TreeFiles::Make(const std::string& name, core::Container& container,
                                      Blackboard& variables) const {
    // The first pass only creates the variables that nodes set, so that any node can read them, even an earlier one.
    Reader(_records, _read, _nodes, nullptr, variables).ReadFile(name);
    Reader reader(_records, _read, _nodes, &container, variables);
    auto root = reader.ReadFile(name);
    return std::make_unique<Tree>(std::move(root), reader.TakeNodes());
}

} // namespace trees
