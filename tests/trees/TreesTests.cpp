#include "Allocations.h"
#include "core/random/RandomProvider.h"
#include "trees/GeneralNodes.h"
#include "trees/NodeTable.h"
#include "trees/TreeFiles.h"
#include "trees/TreeTexts.h"

#include <gmock/gmock.h>

namespace trees {

namespace {

using Diary = std::string;

/// Writes its letter to the diary.
struct Say {
    In<std::string> Letter;

    bool operator()(Diary& diary) const {
        diary += Letter.Get();
        return true;
    }
};
BOOST_DESCRIBE_STRUCT(Say, (), (Letter))

/// Writes "(" and its letter when it starts, and ")" when it stops.
class Work final : public core::Extends<AAction> {
public:
    explicit Work(Diary& diary) : _diary(diary) {}

    In<std::string> Letter;
    In<float> Seconds = 1000;
    bool Succeeds = true;

private:
    EStatus Start() override {
        _diary += "(" + Letter.Get();
        return EStatus::Running;
    }
    EStatus Update(float) override { return Elapsed() < Seconds ? EStatus::Running : ToStatus(Succeeds); }
    void Stop() override { _diary += ")"; }

    Diary& _diary;
};
BOOST_DESCRIBE_STRUCT(Work, (), (Letter, Seconds, Succeeds))

using StopTree = std::function<void()>;

/// Stops its own tree. That interrupts this node, which then tries to stop the tree again.
class Quit final : public core::Extends<AAction> {
public:
    explicit Quit(StopTree& stop) : _stop(stop) {}

private:
    EStatus Update(float) override {
        _stop();
        return EStatus::Running;
    }
    void Stop() override { _stop(); }

    StopTree& _stop;
};

/// A tree that is updated in steps of one second.
struct TestTree {
    explicit TestTree(const std::string& text) {
        texts.files["Main"] = text;
        AddGeneralNodes(nodes);
        nodes.Add<Say, Work, Quit>();
        collaborators.BindInstance(diary);
        collaborators.BindInstance(stop);
        random.SetSeed(1);
        collaborators.BindInstance(random);
    }

    /// Runs the tree for this number of frames, and returns what its nodes wrote.
    std::string Run(int frames) {
        if (!tree) {
            tree = TreeFiles(texts, nodes).Make("Main", collaborators, variables);
            tree->Start();
        }
        diary.clear();
        for (int i = 0; i < frames; ++i) {
            tree->Update(1);
        }
        return diary;
    }

    TreeTexts texts;
    NodeTable nodes;
    Diary diary;
    StopTree stop = [this] { tree->Stop(); };
    core::RandomProvider random;
    core::Container collaborators;
    Blackboard variables;
    std::unique_ptr<Tree> tree;
};

std::string Say(char letter) {
    return std::string(R"({"Say": {"Letter": ")") + letter + "\"}}";
}

std::string Work(const std::string& parameters) {
    return R"({"Work": {)" + parameters + "}}";
}

TEST(Trees, CompositesAndDecoratorsControlWhichNodesRun) {
    const std::string no = R"({"Invert": ["ReturnSuccess"]})";
    const std::string a = Say('a'), b = Say('b');
    const std::string slow = Work(R"("Letter": "w", "Seconds": 1)");
    const struct {
        std::string tree;
        int frames;
        const char* diary;
    } cases[] = {
        {R"({"Sequence": [)" + a + "," + no + "," + b + "]}", 2, "aa"},
        {R"({"Sequence": [)" + a + "," + slow + "," + b + "]}", 3, "a(w)ba(w"},
        {R"({"Sequence": [{"Optional": [)" + no + "]}," + a + "]}", 1, "a"},
        {R"({"Selector": [)" + no + "," + a + "," + b + "]}", 1, "a"},
        {R"({"Selector": [{"Optional": [)" + a + "]}," + b + "]}", 1, "ab"},
        {R"({"Parallel": [)" + slow + "," + a + "," + Work(R"("Letter": "v", "Seconds": 2)") + "]}", 4, "(wa(v))(wa(v"},
        {R"({"Parallel": {"Until": "First"}, "Do": [)" + Work(R"("Letter": "w")") + "," +
             Work(R"("Letter": "v", "Seconds": 1, "Succeeds": false)") + "]}",
         2, "(w(v))"},
        {R"({"Sequence": [{"Repeat": {"Until": "Failure"}, "Do": [{"Sequence": [)" + a + "," + no + "]}]}," + b + "]}",
         1, "a"},
        {R"({"Sequence": [{"Repeat": [)" + a + "]}," + b + "]}", 3, "aaa"},
    };
    for (const auto& row : cases) {
        EXPECT_EQ(TestTree(row.tree).Run(row.frames), row.diary) << row.tree;
    }
}

TEST(Trees, DynamicSelectorsLetEarlierChildrenTakeOver) {
    TestTree test(R"({"Selector": {"Dynamic": true}, "Do": [
        {"Sequence": [{"IsTrue": {"Value": "$alarm"}}, {"Work": {"Letter": "a"}}]},
        {"Work": {"Letter": "w"}}]})");
    test.variables.Set("alarm", false);
    EXPECT_EQ(test.Run(3), "(w");
    test.variables.Set("alarm", true);
    EXPECT_EQ(test.Run(3), "(a)");
    test.tree->Stop();
    EXPECT_EQ(test.diary, "(a))");
    EXPECT_EQ(test.Run(1), "");
    test.tree->Start();
    EXPECT_EQ(test.Run(1), "(a");
}

TEST(Trees, ExecuteAfterRunsItsChildLaterUnlessTheTreeStops) {
    const auto after = [](const char* parameters) {
        return R"({"Sequence": [{"ExecuteAfter": {)" + std::string(parameters) + R"(}, "Do": [)" + Say('x') + "]}," +
               Say('.') + "]}";
    };
    TestTree skipped(after(R"("coolDownTime": 2)"));
    EXPECT_EQ(skipped.Run(6), "..x..x..");
    skipped.tree->Stop();
    skipped.tree->Start();
    EXPECT_EQ(skipped.Run(2), "..");

    EXPECT_EQ(TestTree(after(R"("coolDownTime": 2, "inactiveWhenLimited": false)")).Run(5), ".x.x.");
    EXPECT_EQ(TestTree(after(R"("coolDownTime": 0)")).Run(3), "x.x.x.");
}

TEST(Trees, CanBeStoppedByTheirOwnNodes) {
    const std::string work = Work(R"("Letter": "a")");
    EXPECT_EQ(TestTree(R"({"Parallel": [)" + work + R"(, "Quit"]})").Run(3), "(a)");
    EXPECT_EQ(TestTree(R"({"Sequence": [{"ExecuteAfter": {"coolDownTime": 1}, "Do": ["Quit"]},)" + work + "]}").Run(3),
              "(a)");
}

TEST(Trees, WaitsEndOnTimeAndRandomNumbersStayInRange) {
    const std::string wait = R"({"Selector": [{"WaitRandom": {"waitTimeMin": 2, "waitTimeMax": 2, "finishStatus": )";
    EXPECT_EQ(TestTree(wait + R"("Failure"}},)" + Say('x') + "]}").Run(5), "x");
    EXPECT_EQ(TestTree(wait + R"("Success"}},)" + Say('x') + "]}").Run(9), "");

    TestTree test(R"({"SetFloatRandomComp": {"value": 3, "randomComp": 2, "floatVariable": "$sum"}})");
    float min = 5, max = 3;
    for (int i = 0; i < 100; ++i) {
        test.Run(1);
        min = std::min(min, test.variables.Get<float>("sum"));
        max = std::max(max, test.variables.Get<float>("sum"));
    }
    EXPECT_THAT(min, testing::AllOf(testing::Ge(3), testing::Lt(3.2f)));
    EXPECT_THAT(max, testing::AllOf(testing::Le(5), testing::Gt(4.8f)));
}

TEST(Trees, SubTreesInsertTheChildPassedToThem) {
    TestTree test(R"({"SubTree": "Outer", "Do": [{"Say": {"Letter": "x"}}]})");
    test.texts.files["Outer"] = R"({"SubTree": "Inner", "Do": [{"Sequence": [{"Say": {"Letter": "o"}}, "Place"]}]})";
    test.texts.files["Inner"] = R"({"Sequence": [{"Say": {"Letter": "i"}}, "Place", {"Say": {"Letter": "e"}}]})";
    EXPECT_EQ(test.Run(1), "ioxe");
    EXPECT_THROW(TestTree("\"Place\"").Run(1), core::Error) << "only included files can contain a Place";
    test.texts.files["Lacking"] = R"({"SubTree": "Inner"})";
    const TreeFiles files(test.texts, test.nodes);
    EXPECT_NO_THROW(files.Check("Inner"));
    EXPECT_THROW(files.Check("Lacking"), core::Error);
}

TEST(Trees, ParametersReadTheCurrentValuesOfVariables) {
    TestTree test(R"({"Sequence": [
        {"IsLess": {"Value": "$distance", "Than": "$reach"}},
        {"Say": {"Letter": "x"}},
        {"SetFloatRandomComp": {"value": 1, "floatVariable": "$reach"}}]})");
    float distance = 5;
    test.variables.Bind<float>("distance", [&] { return distance; });
    test.variables.Set("reach", 6.0f);
    EXPECT_EQ(test.Run(2), "x"); // the first frame has changed the reach to 1
    distance = 0.5f;
    EXPECT_EQ(test.Run(2), "xx");
}

TEST(Trees, ErrorsNameTheFileAndTheLocation) {
    const struct {
        const char *tree, *error;
    } cases[] = {
        {R"({"Sequence": ["ReturnSuccess", "Fly"]})", "Trees/Main: Sequence[1]: unknown node 'Fly'"},
        {R"({"Sequence": [{"Say": {"Word": "a"}}]})", "Trees/Main: Sequence[0].Say: 'Say' has no parameter 'Word'"},
        {R"({"WaitRandom": {"waitTimeMax": "long"}})", "Trees/Main: WaitRandom.waitTimeMax: expected a number"},
        {R"({"WaitRandom": {"waitTimeMax": "$pause"}})", "waitTimeMax: no node sets the variable 'pause'"},
        {R"({"IsTrue": {"Value": "$speed"}})", "Value: The variable 'speed' is of type float, not bool."},
        {R"({"SetFloatRandomComp": {"floatVariable": 3}})",
         "floatVariable: expected a variable name that starts with $"},
        {R"({"SetFloatRandomComp": {"floatVariable": "$speed"}})", "the variable 'speed' can only be read"},
        {R"({"Invert": []})", "Trees/Main: 'Invert' can't have 0 children"},
        {R"({"ReturnSuccess": ["ReturnSuccess"]})", "'ReturnSuccess' can't have 1 children"},
        {R"({"Invert": ["ReturnSuccess"], "Say": {}})", "expected a node's name"},
        {R"({"Invert": [{"SubTree": "Loop"}]})", "Trees/Loop: Invert[0].SubTree: the tree contains itself"},
        {R"({"Invert": [{"SubTree": "Sleep"}]})", "Trees/Main: Invert[0].SubTree: no such file"},
        {R"({"Sequence": [})", "Trees/Main: parse error at line 1"},
    };
    for (const auto& row : cases) {
        TestTree test(row.tree);
        test.texts.files["Loop"] = R"({"Invert": [{"SubTree": "Main"}]})";
        test.variables.Bind<float>("speed", [] { return 1.0f; });
        try {
            test.Run(1);
            ADD_FAILURE() << row.tree;
        } catch (const core::FormatError& error) {
            EXPECT_THAT(error.what(), testing::HasSubstr(row.error)) << row.tree;
        }
    }
    // Trees are also checked when there is no match. The variables of their owner and the dependencies of their nodes
    // don't exist then.
    const TestTree test(R"({"Sequence": [{"IsTrue": {"Value": "$anything"}}, {"Work": {"Seconds": "$pause"}}]})");
    EXPECT_NO_THROW(TreeFiles(test.texts, test.nodes).Check("Main"));
}

TEST(Trees, RunWithoutAllocatingMemory) {
    TestTree test(R"({"Selector": {"Dynamic": true}, "Do": [
        {"Sequence": [{"Chance": {}}, {"ExecuteAfter": {"coolDownTime": 3}, "Do": ["ReturnSuccess"]},
                      {"WaitRandom": {"waitTimeMax": "$pause"}}]},
        {"Parallel": [{"WaitRandomComp": {"waitTime": 2}}, {"Repeat": ["ReturnSuccess"]}]}]})");
    test.variables.Bind<float>("pause", [] { return 2.0f; });
    test.Run(1);
    const size_t before = allocationCount;
    test.Run(1000);
    EXPECT_EQ(allocationCount, before);
}

} // namespace

} // namespace trees
