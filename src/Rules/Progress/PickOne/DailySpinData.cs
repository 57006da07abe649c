using Vantor.Engine;
using Vantor.Saving;
using Vantor.Util;

namespace Halvik;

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

    /// <summary>Whether the player has bought another try and not used it yet. It stays when a new day begins.</summary>
    public bool HasRetry;

    public void ResetToNewDay()
    {
        (OptionsChosen, TryCount) = (0, 0);
        DailyLuck = [.. Enumerable.Range(0, NumberOfOptions).Select(_ => GlobalRandom.Value)];
    }

    /// <summary>The luck that was drawn for each option. The first call of a day draws it.</summary>
    float[] Luck
    {
        get
        {
            if (DailyLuck?.Length != NumberOfOptions)
                ResetToNewDay();
            return DailyLuck!;
        }
    }

    /// <summary>The luck of the options that are still open.</summary>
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

    /// <summary>The seed with which the day's prizes are drawn.</summary>
    public int GetRandomKey()
    {
        var bits = BitConverter.DoubleToInt64Bits((float)Luck.Sum(luck => (double)luck));
        return (int)bits ^ (int)(bits >> 32);
    }

    /// <summary>Takes over the tries of another save. When the player chooses between two saves, the tries of both are used up.</summary>
    public void Merge(DailySpinData other)
    {
        // Without a draw of its own the day would begin anew when it is read next.
        if (DailyLuck == null)
            (DailyLuck, OptionsChosen) = (other.DailyLuck, other.OptionsChosen);
        (TryCount, HasRetry) = (Math.Min(MaxTryCount, TryCount + other.TryCount), false);
    }
}
