/*
 * Checks which types a TypeMapBuilder lists for structures whose described fields hold other
 * structures, lists, a dictionary and, in the last case, the structure itself.
 */
#include "core/config/TypeMapBuilder.h"

#include <gmock/gmock.h>

namespace {

using namespace core;
using testing::ElementsAre;

enum class Colour { Red, Green };
BOOST_DESCRIBE_ENUM(Colour, Red, Green)

struct Stop {
    int X;
    float Y;
};
BOOST_DESCRIBE_STRUCT(Stop, (), (X, Y))

struct Route {
    std::string Name;
    Stop Start;
    std::vector<std::vector<Stop>> Ways;
    std::vector<int> Seconds;
    Dictionary<Colour, Stop> Marks;
};
BOOST_DESCRIBE_STRUCT(Route, (), (Name, Start, Ways, Seconds, Marks))

struct Tree {
    Route Path;
    std::vector<Tree> Branches;
};
BOOST_DESCRIBE_STRUCT(Tree, (), (Path, Branches))

TEST(TypeMapBuilder, ListsAllTypesReachableThroughFields) {
    const TypeInfo *text = &TypeInfoOf<std::string>(), *stop = &TypeInfoOf<Stop>(), *route = &TypeInfoOf<Route>(),
                   *tree = &TypeInfoOf<Tree>(), *colour = &TypeInfoOf<Colour>();
    TypeMapBuilder builder;
    EXPECT_THAT(builder.GetTypes(*stop), ElementsAre());
    // Name gives text, Start and Ways give a stop each, and Marks gives colour and stop; the list
    // of int adds nothing, and repeats stay in the list.
    EXPECT_THAT(builder.GetTypes(*route), ElementsAre(text, stop, stop, colour, stop));
    EXPECT_THAT(builder.GetTypes(*tree), ElementsAre(text, stop, stop, colour, stop, route, tree));
    // Compares addresses: the second request must return the same stored list.
    EXPECT_EQ(&builder.GetTypes(*route), &builder.GetTypes(*route));
    EXPECT_THAT(colour->Members, ElementsAre("Red", "Green"));
}

} // namespace
