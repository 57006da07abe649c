namespace Vantor.Saving;

/// Sums that stay at the largest number instead of starting again below zero.
public static class Counter
{
    public static int Add(int a, int b) => (int)Math.Clamp((long)a + b, int.MinValue, int.MaxValue);

    public static int Sum(IEnumerable<int> amounts) => (int)Math.Clamp(amounts.Sum(amount => (long)amount), int.MinValue, int.MaxValue);
}
