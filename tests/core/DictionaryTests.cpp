/*
 * Checks what callers can rely on in core::Dictionary: iteration order, reuse of freed slots,
 * errors on changes during iteration, and arguments that refer to its own storage. Several tests
 * join the keys in iteration order, because one string shows order and content together. The tests
 * share no dictionary, so they don't depend on their order.
 */
#include "core/collections/Dictionary.h"

#include <gtest/gtest.h>

#include <string>

namespace {

std::string Keys(const core::Dictionary<char, int>& dictionary) {
    std::string keys;
    for (const auto& [key, value] : dictionary) {
        keys += key;
    }
    return keys;
}

TEST(Dictionary, IteratesInInsertionOrderAndReusesTheLastFreedSlot) {
    core::Dictionary<char, int> dictionary;
    for (char key = 'a'; key <= 'z'; ++key) {
        dictionary.Add(key, key);
    }
    EXPECT_EQ(Keys(dictionary), "abcdefghijklmnopqrstuvwxyz");
    dictionary.Remove('b');
    dictionary.Remove('y');
    dictionary.Add('1', 0);
    dictionary.Add('2', 0);
    dictionary.Add('3', 0);
    // Freed slots are reused last in, first out: '1' takes the slot of 'y', '2' takes that of 'b',
    // and '3' finds none free and goes behind 'z'.
    EXPECT_EQ(Keys(dictionary), "a2cdefghijklmnopqrstuvwx1z3");
    EXPECT_EQ(dictionary.At('x'), 'x');
    EXPECT_FALSE(dictionary.Has('y'));
}

TEST(Dictionary, ChangesDuringIterationThrow) {
    core::Dictionary<char, int> dictionary;
    dictionary.Add('a', 1);
    dictionary.Add('b', 2);
    const auto walk = [&](auto change) {
        for (auto& pair : dictionary) {
            change(pair.first);
        }
    };
    EXPECT_NO_THROW(walk([&](char key) { dictionary.At(key) = 3; }));
    EXPECT_THROW(walk([&](char) { dictionary.Set('a', 3); }), core::InvalidOperationError);
    EXPECT_THROW(walk([&](char key) { dictionary.Remove(key); }), core::InvalidOperationError);
    EXPECT_THROW(walk([&](char) { dictionary.Clear(); }), core::InvalidOperationError);
    // The Clear above took effect although its loop threw, so the exception doesn't undo the
    // change.
    EXPECT_TRUE(dictionary.IsEmpty());
    EXPECT_THROW(dictionary.At('a'), core::KeyNotFoundError);
}

TEST(Dictionary, AcceptsKeysStoredInTheDictionaryItself) {
    const auto name = [](int i) { return std::string(40, 'x') + std::to_string(i); };
    core::Dictionary<std::string, std::string> followers;
    followers.Add(name(0), name(1));
    for (int i = 1; i < 100; ++i) {
        // This reference points into the dictionary, so an insertion that grows the storage must
        // not lose the key it is still reading. Forty characters exceed the inline buffer of
        // common std::string implementations, which puts the text on the heap.
        const std::string& next = followers.At(name(i - 1));
        if (i % 3 == 0) {
            followers.Add(next, name(i + 1));
        } else if (i % 3 == 1) {
            followers.Set(next, name(i + 1));
        } else {
            followers.GetOrAdd(next) = name(i + 1);
        }
        ASSERT_TRUE(followers.Has(name(i)));
    }
}

TEST(Dictionary, AddingADuplicateKeyThrowsAndChangesNothing) {
    core::Dictionary<std::string, int> dictionary;
    dictionary.Add("key", 1);
    EXPECT_THROW(dictionary.Add("key", 2), core::DuplicateKeyError);
    EXPECT_EQ(dictionary.At("key"), 1);
}

TEST(Dictionary, CopiesPreserveTheOrderAndTheFreeSlots) {
    core::Dictionary<std::string, std::string> original;
    for (const char* key : {"a", "b", "c", "d"}) {
        original.Add(key, std::string(40, *key));
    }
    original.Remove("b");
    core::Dictionary<std::string, std::string> copy = original;
    // Emptying the original first shows that the copy owns its data. In the copy, 'e' then fills
    // the gap left by 'b'.
    original.Clear();
    copy.Add("e", "new");
    std::string keys;
    for (const auto& [key, value] : copy) {
        keys += key;
    }
    EXPECT_EQ(keys, "aecd");
    EXPECT_EQ(copy.At("d"), std::string(40, 'd'));
    EXPECT_EQ(original.Count(), 0u);
}

} // namespace
