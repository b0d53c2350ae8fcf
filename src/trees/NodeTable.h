#pragma once

#include "core/config/Json.h"
#include "core/container/Container.h"
#include "trees/Nodes.h"
#include "trees/Parameters.h"

#include <span>
#include <tuple>

// Registers the nodes that tree files can use. A node is either a rule or a class.
//
// A rule returns its result at once. It is a plain struct with parameters and a call operator that returns true for
// success:
//     struct IsLess {
//         In<float> Value;
//         In<float> Than;
//         bool operator()() const { return Value < Than; }
//     };
//     BOOST_DESCRIBE_STRUCT(IsLess, (), (Value, Than))
// The call operator lists its dependencies as parameters, like a constructor.
//
// Actions, composites and decorators are classes derived from AAction, AComposite or ADecorator.
//
// Both kinds list their parameters (In, Out, or plain values for constants) like configuration records. Include this in
// .cpp files only.

namespace trees {

namespace detail {

/// Reads a parameter from the file into a node, or only checks the value if the node is null. If the parameter is an
/// output, also adds the variable that it names, unless that already exists.
using ReadParameter = void (*)(const core::JsonNode& value, Blackboard& variables, void* node);

struct Parameter {
    std::string_view name;
    ReadParameter read;
};

/// Returns the name after the "$", or nullopt if the value isn't the name of a variable.
std::optional<std::string> VariableName(const core::JsonNode& value);

/// Returns null if the variable doesn't exist yet.
template <class T>
Variable<T>* FindVariable(const core::JsonNode& value, const std::string& name, const Blackboard& variables) {
    try {
        return variables.Find<T>(name);
    } catch (const core::ArgumentError& error) {
        value.Fail(error.what());
    }
}

template <class T>
void Read(const core::JsonNode& value, Blackboard&, T* constant) {
    T unused{};
    core::JsonTraits<T>::Read(value, constant ? *constant : unused, core::EJsonRead::Replace);
}

template <class T>
void Read(const core::JsonNode& value, Blackboard& variables, In<T>* input) {
    const auto name = VariableName(value);
    if (!name) {
        T constant{};
        core::JsonTraits<T>::Read(value, constant, core::EJsonRead::Replace);
        if (input) {
            *input = In<T>(std::move(constant));
        }
        return;
    }
    const Variable<T>* variable = FindVariable<T>(value, *name, variables);
    if (!variable && (input || variables.IsComplete())) {
        value.Fail("no node sets the variable '" + *name + "'");
    }
    if (input) {
        *input = In<T>(*variable);
    }
}

template <class T>
void Read(const core::JsonNode& value, Blackboard& variables, Out<T>* output) {
    const auto name = VariableName(value);
    if (!name) {
        value.Fail("expected a variable name that starts with $");
    }
    Variable<T>* variable = FindVariable<T>(value, *name, variables);
    if (!variable) {
        variables.Set(*name, T());
        variable = variables.Find<T>(*name);
    }
    if (variable->IsReadOnly()) {
        value.Fail("the variable '" + *name + "' can only be read");
    }
    if (output) {
        *output = Out<T>(*variable);
    }
}

template <class T, template <class...> class L, class... D>
constexpr std::array<Parameter, sizeof...(D)> ParametersOf(L<D...>) {
    return {Parameter{D::name, [](const core::JsonNode& value, Blackboard& variables, void* node) {
                          auto* parameter = node ? &(static_cast<T*>(node)->*D::pointer) : nullptr;
                          Read(value, variables, parameter);
                      }}...};
}

template <class T>
std::span<const Parameter> ParametersOf() {
    if constexpr (boost::describe::has_describe_members<T>::value) {
        using namespace boost::describe;
        static constexpr auto Parameters = ParametersOf<T>(describe_members<T, mod_public | mod_inherited>());
        return Parameters;
    } else {
        return {};
    }
}

/// Wraps a rule as a node, and stores the dependencies of its call operator.
template <class T, class... Args>
class RuleNode final : public core::Extends<ANode> {
public:
    explicit RuleNode(Args... dependencies) : _dependencies(dependencies...) {}

    T Rule;

private:
    EStatus OnExecute(float) override { return ToStatus(std::apply(Rule, _dependencies)); }

    std::tuple<Args...> _dependencies;
};

template <class T, class Caller, class... Args>
RuleNode<T, Args...> ToNode(bool (Caller::*)(Args...));
template <class T, class Caller, class... Args>
RuleNode<T, Args...> ToNode(bool (Caller::*)(Args...) const);

} // namespace detail

struct NodeKind {
    struct Instance {
        std::unique_ptr<ANode> node;
        void* parameters = nullptr; // the object that contains the parameters
    };

    std::string_view name;
    std::span<const detail::Parameter> parameters;
    size_t minChildren;
    size_t maxChildren;
    Instance (*make)(core::Container& container);
};

/// All nodes that tree files can use. A node has the name of its class.
class NodeTable {
public:
    template <class... T>
    void Add() {
        (..., _kinds.Add(std::string(core::ShortTypeName<T>()), KindOf<T>()));
    }

    const NodeKind* Find(const std::string& name) const { return _kinds.Find(name); }

private:
    template <class T>
    static NodeKind KindOf() {
        constexpr bool IsRule = !std::is_base_of_v<ANode, T>;
        static_assert(!IsRule || std::is_empty_v<T> || boost::describe::has_describe_members<T>::value,
                      "describe the rule's parameters with BOOST_DESCRIBE_STRUCT");
        constexpr size_t MinChildren = std::is_base_of_v<AComposite, T>;
        constexpr size_t MaxChildren = std::is_base_of_v<ADecorator, T>   ? 1
                                       : std::is_base_of_v<AComposite, T> ? SIZE_MAX
                                                                          : 0;
        return {.name = core::ShortTypeName<T>(),
                .parameters = detail::ParametersOf<T>(),
                .minChildren = MinChildren,
                .maxChildren = MaxChildren,
                .make = [](core::Container& container) -> NodeKind::Instance {
                    if constexpr (IsRule) {
                        auto node = container.Create<decltype(detail::ToNode<T>(&T::operator()))>();
                        T& rule = node->Rule;
                        return {std::move(node), &rule};
                    } else {
                        auto node = container.Create<T>();
                        T& instance = *node;
                        return {std::move(node), &instance};
                    }
                }};
    }

    core::Dictionary<std::string, NodeKind> _kinds;
};

} // namespace trees
