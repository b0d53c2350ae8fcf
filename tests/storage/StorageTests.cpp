#include "core/HeardLog.h"
#include "storage/DataServices.h"
#include "storage/StoredRecords.h"

#include <gmock/gmock.h>

#include <fstream>

namespace storage {

using testing::ElementsAre;
using testing::HasSubstr;

namespace {

struct Trophy {
    std::string Name = "none";
    int Points = 3;
    bool operator==(const Trophy&) const = default;
};
BOOST_DESCRIBE_STRUCT(Trophy, (), (Name, Points))

/// A folder of the user's in which the game has never been.
struct Device : testing::Test {
    Device() { std::filesystem::remove_all(folder); }

    void Write(const std::string& text) {
        std::filesystem::create_directories(file.parent_path());
        std::ofstream(file) << text;
    }
    std::vector<std::string> Files() const {
        std::vector<std::string> names;
        for (const auto& entry : std::filesystem::directory_iterator(file.parent_path())) {
            names.push_back(entry.path().filename().string());
        }
        std::ranges::sort(names);
        return names;
    }

    const std::filesystem::path folder =
        std::filesystem::path(testing::TempDir()) /
        (std::string("fracas-") + testing::UnitTest::GetInstance()->current_test_info()->name());
    const std::filesystem::path file = folder / "new" / "store.json";
    HeardLog log;
};

} // namespace

TEST_F(Device, KeepsEveryKindOfValueBetweenRuns) {
    {
        FileDataService store(file);
        store.SetString("text", "tab\t\"ü\" {}");
        store.SetInt("int", std::numeric_limits<int32_t>::max());
        store.SetLong("long", std::numeric_limits<int64_t>::max());
        store.SetFloat("float", 0.1f);
        store.SetBool("bool", true);
        store.SetString("empty", "");
        SetObject(store, "trophy", Trophy{"gold", 7});
        store.SetInt("gone", 1);
        store.Save();
        store.Delete("gone");
        store.Save();
        store.SetInt("int", 0); // never saved
    }
    const FileDataService store(file);
    EXPECT_EQ(store.GetString("text", ""), "tab\t\"ü\" {}");
    EXPECT_EQ(store.GetInt("int", 0), std::numeric_limits<int32_t>::max());
    EXPECT_EQ(store.GetLong("long", 0), std::numeric_limits<int64_t>::max());
    EXPECT_EQ(store.GetFloat("float", 0), 0.1f);
    EXPECT_TRUE(store.GetBool("bool", false));
    EXPECT_TRUE(store.Has("empty"));
    EXPECT_EQ(GetObject<Trophy>(store, "trophy"), (Trophy{"gold", 7}));
    EXPECT_FALSE(store.Has("gone"));
    EXPECT_EQ(store.GetInt("gone", 5), 5);
    EXPECT_THAT(Files(), ElementsAre("store.json"));
    EXPECT_THAT(log.Take(), ElementsAre());
}

TEST_F(Device, ADamagedFileIsKeptAndTold) {
    for (const char* damaged : {"", "{\"a\": \"1", "[]"}) {
        Write(damaged);
        FileDataService store(file);
        EXPECT_THAT(log.Take(), ElementsAre(HasSubstr("It is kept as")));
        EXPECT_FALSE(store.Has("a"));
        store.SetInt("a", 2);
        store.Save();
    }
    EXPECT_THAT(Files(),
                ElementsAre("store.json", "store.json.damaged1", "store.json.damaged2", "store.json.damaged3"));
    EXPECT_EQ(FileDataService(file).GetInt("a", 0), 2);
}

TEST_F(Device, WhatCannotBeSavedIsToldAndSavedLater) {
    Write("{}");
    FileDataService store(file);
    store.SetInt("a", 1);
    std::filesystem::rename(file.parent_path(), folder / "away");
    std::ofstream(file.parent_path()) << "a file in the folder's place";
    store.Save();
    EXPECT_THAT(log.Take(), ElementsAre(HasSubstr("is not saved")));
    std::filesystem::remove(file.parent_path());
    store.Save();
    EXPECT_EQ(FileDataService(file).GetInt("a", 0), 1);
}

TEST(StoredRecords, ADamagedRecordIsNotLost) {
    const HeardLog log;
    MemoryDataService store;
    store.SetString("trophy", R"({"Points": "many"})");
    store.SetString("volume", "loud");
    EXPECT_EQ(store.GetFloat("volume", 0.5f), 0.5f);

    APlayerDataStorage<Trophy> trophy(store, "trophy", {"first", 1});
    EXPECT_EQ(trophy.Get(), (Trophy{"first", 1}));
    trophy.Set({"second", 2});
    EXPECT_EQ(GetObject<Trophy>(store, "trophy"), (Trophy{"second", 2}));
    EXPECT_EQ(store.GetString("trophy.Damaged", ""), R"({"Points": "many"})");
}

TEST(UserFile, LiesWhereTheUserKeepsData) {
    const std::string home = std::getenv("HOME") ? std::getenv("HOME") : "";
    const std::string data = std::getenv("XDG_DATA_HOME") ? std::getenv("XDG_DATA_HOME") : "";
    const struct {
        const char* data;
        const char* home;
        const char* file;
    } users[] = {{"/data", "/home/me", "/data/fracas/a"},
                 {"", "/home/me", "/home/me/.local/share/fracas/a"},
                 {"relative", "/home/me", "/home/me/.local/share/fracas/a"},
                 {"", "", ""}};
    for (const auto& user : users) {
        setenv("XDG_DATA_HOME", user.data, 1);
        setenv("HOME", user.home, 1);
        EXPECT_EQ(UserFile("a"), user.file);
    }
    setenv("HOME", home.c_str(), 1);
    setenv("XDG_DATA_HOME", data.c_str(), 1);
}

} // namespace storage
