/*
 * Checks helpers for lists, random picks, bit sets, enumerations and values that guard themselves
 * against changes in memory. Tests of chance use Loaded, a random source with prepared draws,
 * which makes both the outcome and the number of draws exact.
 */
using System.Reflection;
using Vantor.Util;

namespace Halvik.Tests;

public class CollectionTests : CleanTest
{
    /// <summary>Gives prepared draws and counts them.</summary>
    sealed class Loaded(params int[] draws) : Random
    {
        public int Drawn;

        public override int Next(int minValue, int maxValue)
        {
            // Each draw must lie in the range asked for, so a wrong range fails here and not by a
            // strange order later. Drawing more than was prepared throws.
            Assert.InRange(draws[Drawn], minValue, maxValue - 1);
            return draws[Drawn++];
        }

        /// <summary>
        /// Goes through the other overload, so each draw is checked and counted in one place.
        /// </summary>
        public override int Next(int maxValue) => Next(0, maxValue);
    }

    [Fact]
    public void StacksAndQueues()
    {
        List<int> list = [1, 2, 3];
        list.Push(4);
        // The values are taken from left to right: Peek leaves the 4, Pop removes it from the end,
        // and Dequeue takes the 1 from the front.
        Assert.Equal((4, 4, 1), (list.Peek(), list.Pop(), list.Dequeue()));
        list.Enqueue(5);
        Assert.Equal([2, 3, 5], list);
    }

    [Fact]
    public void ShufflesDrawAsPromised()
    {
        List<string> list = ["a", "b", "c"];
        // The draw 2 swaps a with c, and the draw 1 leaves b in place. The last element needs no
        // draw.
        var draws = new Loaded(2, 1);
        list.Shuffle(draws);
        Assert.Equal(["c", "b", "a"], list);
        Assert.Equal(2, draws.Drawn);
        // This one builds a new list and draws for each element: a, then b behind it, then c takes
        // place 0 and a moves to the end.
        Assert.Equal(["c", "b", "a"], new[] { "a", "b", "c" }.ToShuffledList(new Loaded(0, 1, 0)));
        Assert.Equal(Enumerable.Range(0, 9).ToShuffledList(new Random(5)), Enumerable.Range(0, 9).ToShuffledList(new Random(5)));
    }

    [Fact]
    public void RandomPicks()
    {
        // No draws are prepared, so an empty list must give null without drawing.
        Assert.Null(new List<string>().RandomElement(new Loaded()));
        Assert.Equal("b", new[] { "a", "b" }.RandomElement(new Loaded(1)));
        // Elements of weight zero are never picked, whatever the seed.
        for (var seed = 0; seed < 20; seed++)
            Assert.Equal(5, new[] { 0, 0, 5 }.RandomElementWeighted(static weight => weight, new Random(seed)));
        // If no element has any weight, the first is given.
        Assert.Equal("a", new[] { "a", "b" }.RandomElementWeighted(static _ => 0));
    }

    [Fact]
    public void NearestEmptySlot()
    {
        static string Place(bool forwardFirst, params string?[] slots)
        {
            slots.AddToNearestNullPosition(2, "x", forwardFirst);
            return string.Join(' ', slots.Select(slot => slot ?? "-"));
        }
        // Place 2 is taken and the gaps at 1 and 3 are equally near, so the flag decides between
        // them.
        Assert.Equal("a - b x", Place(true, "a", null, "b", null));
        Assert.Equal("a x b -", Place(false, "a", null, "b", null));
        Assert.Equal("x a b c", Place(true, null, "a", "b", "c"));
        // With no gap at all the new value is dropped and nothing moves.
        Assert.Equal("a b c", Place(true, "a", "b", "c"));
    }

    [Fact]
    public void BitSets()
    {
        List<ulong> list = [0, 0];
        Assert.False(BitSetUtil.IsBitSet(list, 130));
        // Bit 130 is bit 2 of the third word, since 130 = 2 * 64 + 2. The last argument limits the
        // number of words, so the list stays at two; with -1 it grows and the new word is 4.
        BitSetUtil.SetBit(list, 130, 2);
        BitSetUtil.UnsetBit(list, 128);
        Assert.Equal(2, list.Count);
        BitSetUtil.SetBit(list, 130, -1);
        // A negative index changes nothing.
        BitSetUtil.SetBit(list, -1, -1);
        Assert.Equal([0, 0, 4], list);

        ulong[] one = [1];
        // An array cannot grow, so a longer copy comes back and the given one stays as it was. Bit
        // 70 is bit 6 of the second word, hence 64.
        var two = BitSetUtil.SetBit(one, 70, -1);
        Assert.Equal([1], one);
        Assert.Equal([1, 64], two);
        // When the array is long enough it is changed in place and returned itself.
        Assert.Same(two, BitSetUtil.SetBit(two, 70, false, -1));
        Assert.Equal([1, 0], two);

        Assert.Equal(7UL, BitSetUtil.SetBit(7, 64));
        Assert.Equal(7UL, BitSetUtil.SetBit(7, -1));
        Assert.False(BitSetUtil.IsBitSet(7, 64));
        // The 5 holds bits 0 and 2, and the 1 in the second word is bit 64.
        Assert.Equal([0, 2, 64], BitSetUtil.BitEnumerator([5, 1]));
        Assert.Equal(3, BitSetUtil.NumberOfBitsSet([5, 1]));
    }

    enum Signed
    {
        Low = -1,
        None = 0,
        High = 1,
    }

    [Fact]
    public void Enumerations()
    {
        // With true the values are sorted as signed numbers. Otherwise the order is that of the
        // unsigned bits, which puts -1 last.
        Assert.Equal([Signed.Low, Signed.None, Signed.High], EnumUtil.GetValues<Signed>(true));
        Assert.Equal([Signed.None, Signed.High, Signed.Low], EnumUtil.GetValues<Signed>());
        Assert.Equal(["Low", "None", "High"], EnumUtil.GetNames<Signed>(true));
        Assert.True(EnumUtil.TryParse("high", Case.Insensitive, out Signed found) && found == Signed.High);
        // A failed parse must also reset the value found before.
        Assert.False(EnumUtil.TryParse("high", Case.Sensitive, out found) || found != Signed.None);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(-1)]
    [InlineData(12345)]
    [InlineData(int.MinValue)]
    [InlineData(int.MaxValue)]
    public void SecureValuesNoticeEveryChangedBit(int number)
    {
        SecureValue secure = number;
        Assert.Equal(number, (int)secure);
        Assert.True(secure.Validate() && secure.Equals(number));
        foreach (var word in new[] { "encodedValue1", "encodedValue2" })
            for (var bit = 0; bit < 32; bit++)
            {
                // Boxing makes a copy that reflection can write to, so the sound value is there
                // again for the next bit.
                object changed = secure;
                var field = typeof(SecureValue).GetField(word, BindingFlags.Instance | BindingFlags.NonPublic)!;
                // The shift binds tighter than the exclusive or, so exactly one bit is flipped.
                field.SetValue(changed, (uint)field.GetValue(changed)! ^ 1u << bit);
                var corrupt = (SecureValue)changed;
                Assert.False(corrupt.Validate());
                Assert.Equal("<corrupt>", corrupt.ToString());
                Assert.Equal("Memory value is corrupt", Assert.Throws<InvalidOperationException>(() => (int)corrupt).Message);
            }
    }

    [Fact]
    public void SecureValuesAgainstTrivialOnes()
    {
        // Two zero words are no valid encoding, so a value that was never set is told from a
        // stored 0.
        Assert.False(default(SecureValue).Validate());
        Assert.False(default(SecureValue).HasNontrivialData(1));
        SecureValue five = 5;
        // Other numbers are compared by value, so 5.0 equals 5. Text and null count as 0, which
        // makes 5 differ from them and 0 not.
        Assert.True(
            five.HasNontrivialData() && five.HasNontrivialData(0) && five.HasNontrivialData("text") && five.HasNontrivialData(null)
        );
        Assert.False(
            five.HasNontrivialData(5.0) || five.HasNontrivialData(new SecureValue(5)) || new SecureValue(0).HasNontrivialData("text")
        );
        Assert.True(five == 5 && five > 4);
    }
}
