#include "core/config/TypeMap.h"

#include <gmock/gmock.h>

#include <memory>

namespace core {

namespace {

struct Point {
    int X;
    float Y;
};
BOOST_DESCRIBE_STRUCT(Point, (), (X, Y))

struct Route {
    std::string Name;
    Point Start;
    std::vector<Point> Way;
    std::vector<int> Seconds;
};
BOOST_DESCRIBE_STRUCT(Route, (), (Name, Start, Way, Seconds))

struct Tree {
    Route Path;
    std::vector<Tree> Branches;
    std::shared_ptr<Tree> Parent;
};
BOOST_DESCRIBE_STRUCT(Tree, (), (Path, Branches, Parent))

} // namespace

TEST(TypeMap, ListsWhatFieldsReach) {
    using testing::ElementsAre;
    EXPECT_TRUE(TypesOf<Point>().empty());
    EXPECT_THAT(TypesOf<Route>(), ElementsAre(KeyOf<std::string>(), KeyOf<Point>(), KeyOf<Point>()));
    EXPECT_THAT(TypesOf<Tree>(),
                ElementsAre(KeyOf<std::string>(), KeyOf<Point>(), KeyOf<Point>(), KeyOf<Route>(), KeyOf<Tree>()));
}

} // namespace core
