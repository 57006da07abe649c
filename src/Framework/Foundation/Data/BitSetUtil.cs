using System.Numerics;

namespace Vantor.Util;

/// <summary>
/// Sets of flags in unsigned 64-bit words: bit n is bit n % 64 of word n / 64. Bits below 0 are never set.
/// A list grows in place; an array is replaced by a longer one, so keep what `SetBit` returns.
/// </summary>
public static class BitSetUtil
{
    public static bool IsBitSet(ulong number, int bit) => bit is >= 0 and <= 63 && (number >> bit & 1) != 0;

    public static ulong SetBit(ulong number, int bit) => bit is >= 0 and <= 63 ? number | 1UL << bit : number;

    public static ulong UnsetBit(ulong number, int bit) => bit is >= 0 and <= 63 ? number & ~(1UL << bit) : number;

    public static ulong SetBit(ulong number, int bit, bool value) => value ? SetBit(number, bit) : UnsetBit(number, bit);

    public static bool IsBitSet(IReadOnlyList<ulong> numbers, int bit) => IsBitSet(Subset(numbers, ref bit), bit);

    /// <summary>Sets a bit. The limit counts words; 0 or less means none.</summary>
    public static void SetBit(List<ulong> numbers, int bit, int maxListSize)
    {
        if (bit < 0)
            return;
        var word = SubsetIndex(ref bit);
        if (word >= numbers.Count && maxListSize > 0 && word >= maxListSize)
            return;
        while (word >= numbers.Count)
            numbers.Add(0);
        numbers[word] = SetBit(numbers[word], bit);
    }

    public static ulong[] SetBit(ulong[] numbers, int bit, int maxArraySize)
    {
        if (bit < 0)
            return numbers;
        var word = SubsetIndex(ref bit);
        if (word >= numbers.Length)
        {
            if (maxArraySize > 0 && word >= maxArraySize)
                return numbers;
            Array.Resize(ref numbers, word + 1);
        }
        numbers[word] = SetBit(numbers[word], bit);
        return numbers;
    }

    public static void UnsetBit(IList<ulong> numbers, int bit)
    {
        if (bit < 0)
            return;
        var word = SubsetIndex(ref bit);
        if (word < numbers.Count)
            numbers[word] = UnsetBit(numbers[word], bit);
    }

    public static void SetBit(List<ulong> numbers, int bit, bool value, int maxListSize)
    {
        if (value)
            SetBit(numbers, bit, maxListSize);
        else
            UnsetBit(numbers, bit);
    }

    public static ulong[] SetBit(ulong[] numbers, int bit, bool value, int maxArraySize)
    {
        if (value)
            return SetBit(numbers, bit, maxArraySize);
        UnsetBit(numbers, bit);
        return numbers;
    }

    public static int NumberOfBitsSet(ulong number) => BitOperations.PopCount(number);

    public static int NumberOfBitsSet(IReadOnlyList<ulong> numbers) => numbers.Sum(NumberOfBitsSet);

    /// <summary>The numbers of the set bits, ascending.</summary>
    public static IEnumerable<int> BitEnumerator(ulong number) => BitEnumerator([number]);

    public static IEnumerable<int> BitEnumerator(IReadOnlyList<ulong> numbers)
    {
        var count = numbers.Count;
        for (var i = 0; i < count; i++)
        for (var rest = numbers[i]; rest != 0; rest &= rest - 1)
            yield return 64 * i + BitOperations.TrailingZeroCount(rest);
    }

    /// <summary>The word that holds a bit, 0 when there is none. `bit` becomes its position in the word.</summary>
    public static ulong Subset(IReadOnlyList<ulong> numbers, ref int bit)
    {
        var word = SubsetIndex(ref bit);
        return word >= 0 && word < numbers.Count ? numbers[word] : 0;
    }

    public static int SubsetIndex(ref int bit)
    {
        var word = bit >> 6;
        bit &= 63;
        return word;
    }
}
