namespace Vantor.Saving;

/// <summary>Sums that stay at the largest number instead of starting again below zero.</summary>
public static class Counter
{
    public static int Add(int a, int b) => (int)Math.Clamp((long)a + b, int.MinValue, int.MaxValue);

    /// <summary>The sum of some amounts. It allocates nothing, as the HUD asks for the balances ten times a second.</summary>
    public static int Sum(ReadOnlySpan<int> amounts)
    {
        var sum = 0L;
        foreach (var amount in amounts)
            sum += amount;
        return (int)Math.Clamp(sum, int.MinValue, int.MaxValue);
    }

    public static int Sum(IEnumerable<int> amounts) => (int)Math.Clamp(amounts.Sum(amount => (long)amount), int.MinValue, int.MaxValue);
}
