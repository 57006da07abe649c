using Vantor.Engine;
using Vantor.Saving;
using Vantor.Util;

/// <summary>The day's pick-one prizes: nine hidden options with the luck that was drawn for each.</summary>
public sealed class DailySpinData : ReflectionSerializable
{
    public const int NumberOfOptions = 9;
    public const int MaxTryCount = 5;

    [Optional]
    float[]? DailyLuck;

    /// <summary>One bit for each option.</summary>
    ulong OptionsChosen;
    public int TryCount;

    /// <summary>A bought retry, not yet used. It survives a new day.</summary>
    public bool HasRetry;

    public void ResetToNewDay()
    {
        (OptionsChosen, TryCount) = (0, 0);
        DailyLuck = [.. Enumerable.Range(0, NumberOfOptions).Select(_ => GlobalRandom.Value)];
    }

    /// <summary>The first one to ask begins the day.</summary>
    float[] Luck
    {
        get
        {
            if (DailyLuck?.Length != NumberOfOptions)
                ResetToNewDay();
            return DailyLuck!;
        }
    }

    /// <summary>Of the options that are still open.</summary>
    public float[] GetDailyLuck() => [.. GetAvailableIndices().Select(index => Luck[index])];

    public int[] GetAvailableIndices() => [.. Enumerable.Range(0, Luck.Length).Where(index => !BitSetUtil.IsBitSet(OptionsChosen, index))];

    public int TriesRemaining() => Luck.Length > 0 ? MaxTryCount - TryCount : 0;

    public void ChoseEntry(int index)
    {
        if (index < 0 || index >= Luck.Length)
            return;
        OptionsChosen = BitSetUtil.SetBit(OptionsChosen, index);
        TryCount++;
        HasRetry &= TryCount <= 1;
    }

    public void PurchasedRetry() => HasRetry = true;

    /// <summary>Stays the same for the whole day: prizes are drawn with it.</summary>
    public int GetRandomKey()
    {
        var bits = BitConverter.DoubleToInt64Bits((float)Luck.Sum(luck => (double)luck));
        return (int)bits ^ (int)(bits >> 32);
    }

    /// <summary>When the player chooses between two saves, the tries of both are used up.</summary>
    public void Merge(DailySpinData other)
    {
        // Without a luck of its own the day would begin anew at the first look.
        if (DailyLuck == null)
            (DailyLuck, OptionsChosen) = (other.DailyLuck, other.OptionsChosen);
        (TryCount, HasRetry) = (Math.Min(MaxTryCount, TryCount + other.TryCount), false);
    }
}
