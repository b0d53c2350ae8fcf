/*
 * Tests keyed tables, sets of values and the numbering that turns ids into indices and back.
 * LogCapture collects the messages, so the tests can tell silent lookups from those that report a
 * missing key.
 */
#include "core/LogCapture.h"
#include "core/ids/TextId.h"
#include "core/tables/Database.h"
#include "core/tables/DatabaseIdConverter.h"

#include <gmock/gmock.h>

namespace sample {

using GemId = core::TextId<struct GemIdTag>;
struct Gem {
    int worth = 0;
};

class Gems final : public core::Extends<core::ADatabase<std::string, Gem>> {
public:
    // Passes on the name that appears in the log messages, here sample.Gems.
    Gems() : Extends(core::TypeName<Gems>()) {}
};

} // namespace sample

namespace {

using namespace sample;
using testing::ElementsAre;
using testing::IsEmpty;

TEST(Tables, ReturnNullForMissingKeysAndLogThem) {
    LogCapture log;
    Gems gems;
    gems.Add("ruby", std::make_shared<Gem>(Gem{5}));
    // The failed Add must not replace the first gem, whose worth is still 5 below.
    EXPECT_THROW(gems.Add("ruby", std::make_shared<Gem>()), core::DuplicateKeyError);
    EXPECT_EQ(gems.Get("ruby")->worth, 5);
    EXPECT_EQ(gems.TryGet("glass"), nullptr);
    EXPECT_THAT(log.Take(), IsEmpty());
    EXPECT_EQ(gems.Get("glass"), nullptr);
    EXPECT_EQ(gems.Get(""), nullptr);
    EXPECT_THAT(log.Take(), ElementsAre("[Error] Item not found in DB sample.Gems! Key: glass",
                                        "[Error] Requested key is null in DB sample.Gems!"));
    gems.Dispose();
    EXPECT_FALSE(gems.Has("ruby"));
}

TEST(Tables, SetsHoldEachValueOnceInInsertionOrder) {
    LogCapture log;
    const GemId a("A"), b("B"), c("C");
    core::AHashDatabase<GemId> gems{b, a, b};
    // Unlike the keyed table, a set ignores a value it already holds, without an error or a
    // message.
    gems.Add(a);
    EXPECT_THAT(gems.Values(), ElementsAre(b, a));
    EXPECT_EQ(*gems.Get(a), a);
    EXPECT_THAT(log.Take(), IsEmpty());
    EXPECT_EQ(gems.Get(c), nullptr);
    EXPECT_EQ(log.Take().size(), 1u);
    gems.Remove(b);
    // Removing a value that isn't there changes nothing and doesn't throw.
    gems.Remove(c);
    EXPECT_THAT(gems.Values(), ElementsAre(a));
}

TEST(Tables, IdsConvertToNumbersAndBack) {
    LogCapture log;
    const GemId a("A"), b("B"), c("C");
    core::ADatabaseIndexer<GemId> indexer;
    for (const GemId& id : {a, b, c}) {
        indexer.Add(id);
    }
    const core::ADatabaseIdConverter<core::IIndexedDatabase<GemId>, GemId> converter(indexer);
    // Numbers follow the order of adding, so a is 0 and c is 2. The null id is left out with a
    // warning, which makes the result shorter than the input.
    EXPECT_THAT(converter.ToNumbersArray({c, GemId(), a}), ElementsAre(2, 0));
    EXPECT_THAT(log.Take(), ElementsAre("[Warning] Null id was passed to Dto! Id = "));
    EXPECT_THAT(converter.ToIdsArray({2, 0}), ElementsAre(c, a));
    // One number out of range fails the whole call, though 0 is valid.
    EXPECT_THROW(converter.ToIdsArray({0, 3}), core::ArgumentOutOfRangeError);
    EXPECT_THROW(converter.ToNumber(GemId("D")), core::KeyNotFoundError);
}

TEST(Tables, IndexerThrowsWhenNumbersRunOut) {
    core::ADatabaseIndexer<int> indexer;
    // Uses up the numbers from 0 to 65535, the range of 16 bits, so the next value has none left.
    for (int i = 0; i < 65536; ++i) {
        indexer.Add(i);
    }
    EXPECT_THROW(indexer.Add(65536), core::InvalidOperationError);
    EXPECT_EQ(indexer.GetIndex(65535), 65535);
}

} // namespace
