/*
 * Pins down the edge behaviour of the ring buffer, the list that exposes its array, the growth
 * helper and the counter. Each test makes a small container, changes it step by step and compares
 * the whole content, so an expected value often depends on the lines before it.
 */
#include "diagnostics/zocounter.h"
#include "foundation/lists/bufferedlist.h"
#include "foundation/lists/circularbuffer.h"
#include "foundation/lists/listextension.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace
{

template <class Container>
std::string Joined(const Container& items)
{
    std::string text;
    for (const auto& item : items)
        text += item;
    return text;
}

// Items are added one by one, so text longer than the capacity pushes out its own beginning.
CircularBuffer<char> Ring(int capacity, const std::string& items)
{
    CircularBuffer<char> ring(capacity);
    for (const char item : items)
        ring.Add(item);
    return ring;
}

TEST(CircularBuffer, KeepsTheNewest)
{
    CircularBuffer<char> ring = Ring(3, "abcd");
    EXPECT_EQ(Joined(ring), "bcd");
    EXPECT_EQ(ring[0], 'b');
    EXPECT_EQ(ring.IndexOf('a'), -1);
    // The ring is full, so an insert at the front pushes out the last item, d, and not the oldest.
    ring.Insert(0, 'x');
    EXPECT_EQ(Joined(ring), "xbc");
    EXPECT_TRUE(ring.Remove('b'));
    ring.Add('y');
    ring.Add('z');
    EXPECT_EQ(Joined(ring), "cyz");

    ring = Ring(3, "ab");
    ring.Insert(1, 'x');
    EXPECT_EQ(Joined(ring), "axb");
    ring = Ring(4, "abc");
    // Set moves b along rather than replacing it, so the ring grows to four items.
    ring.Set(1, 'x');
    EXPECT_EQ(Joined(ring), "axbc");
}

TEST(CircularBuffer, RefusesWhatIsOutside)
{
    EXPECT_THROW(Ring(0, ""), std::invalid_argument);
    CircularBuffer<char> ring = Ring(3, "ab");
    EXPECT_THROW(ring[2], std::out_of_range);
    EXPECT_THROW(ring.Insert(3, 'x'), std::out_of_range);
    EXPECT_THROW(ring.RemoveAt(-1), std::out_of_range);
    char small[2];
    // Two items from index 1 need three places, and the array has two.
    EXPECT_THROW(ring.CopyTo(small, 1), std::out_of_range);
    // Adding while the ring is being walked is noticed and refused.
    EXPECT_THROW(for (const char item : ring) ring.Add(item), std::logic_error);
}

TEST(BufferedList, ShowsItsArray)
{
    BufferedList<int> list;
    EXPECT_EQ(list.ToArray(), nullptr);
    EXPECT_EQ(list.Pop(), 0);
    for (int i = 0; i < 33; ++i)
        list.Add(i);
    EXPECT_EQ(list.ToArray()->size(), 64u);
    // Removes 3 to 32, which leaves 0, 1, 2.
    EXPECT_EQ(list.RemoveAll([](int i) { return i >= 3; }), 30);
    // An index past the end appends, giving 0, 1, 2, 7. After the 9 goes in there are five items,
    // so the removals at -1 and 5 do nothing.
    list.Insert(10, 7);
    list.Insert(1, 9);
    list.RemoveAt(-1);
    list.RemoveAt(5);
    EXPECT_THAT(std::vector(list.ToArray()->begin(), list.ToArray()->begin() + 6), ElementsAre(0, 9, 1, 2, 7, 0));
    // Five items get an array of 8, with zeros behind them. The next line expects the same array
    // again, not a new copy.
    EXPECT_THAT(*list.ToApproximateArray(), ElementsAre(0, 9, 1, 2, 7, 0, 0, 0));
    EXPECT_EQ(list.ToApproximateArray(), list.ToApproximateArray());
    // Sorts downwards, so Pop takes the 0 from the end and 9 stands first.
    list.Sort([](int a, int b) { return b - a; });
    EXPECT_EQ(list.Pop(), 0);
    EXPECT_EQ(list[0], 9);

    BufferedList<int> large;
    large.MakeLargerThan(100);
    EXPECT_EQ(large.ToArray()->size(), 128u);
    for (int i = 0; i < 65537; ++i)
        large.Add(i);
    // At this size the list's own array is returned, which saves a second large one.
    EXPECT_EQ(large.ToApproximateArray(), large.ToArray());
}

TEST(ListExtension, GrowsByDoubling)
{
    // Nine items plus 5 need 14, so 10 doubles to 20. Plus 30 they need 39, more than double, and
    // get exactly that. Plus 1 they still fit.
    const std::array<std::size_t, 4> cases[] = {{0, 0, 3, 4}, {10, 9, 5, 20}, {10, 9, 30, 39}, {10, 9, 1, 10}};
    for (const auto& [capacity, count, added, expected] : cases)
    {
        std::vector<int> list;
        list.reserve(capacity);
        list.resize(count);
        ListExtension::GrowIfMust(list, added);
        EXPECT_EQ(list.capacity(), expected);
    }
}

TEST(Counter, FillsUpUnlessPaused)
{
    ZoCounter counter;
    // With a period of 0 the counter is full at once.
    EXPECT_TRUE(counter.IncCounter(0));
    counter.period = 10;
    EXPECT_FALSE(counter.IncCounter(3));
    counter.pause = true;
    // 3 + 7 would reach 10, but a paused counter moves neither up nor down.
    EXPECT_FALSE(counter.IncCounter(7));
    counter.DecCounter(1);
    EXPECT_EQ(counter.counter, 3u);
    counter.pause = false;
    // The count is unsigned, so taking 10 from 3 has to stop at 0 and not wrap round.
    counter.DecCounter(10);
    EXPECT_EQ(counter.counter, 0u);
    counter.Reset(true);
    EXPECT_TRUE(counter.IsFull());
}

} // namespace
