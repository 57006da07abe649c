/*
 * Names the account of a save in plain fields, which CopyFrom can take over from another record.
 */
namespace Vantor.Saving;

/// <summary>The account that a save belongs to; empty until somebody signs in.</summary>
public sealed class IdentityData
{
    [Optional]
    public string? Provider;

    [Optional]
    public string? ID;

    [Optional]
    public string? IdentityName;

    [Optional]
    public bool HasAssertedEighteenPlus;

    /// <summary>
    /// Overwrites the fields in place, nulls included, so whoever holds this object sees the new
    /// account.
    /// </summary>
    public void CopyFrom(IdentityData other)
    {
        Provider = other.Provider;
        ID = other.ID;
        IdentityName = other.IdentityName;
        HasAssertedEighteenPlus = other.HasAssertedEighteenPlus;
    }

    public override string ToString() => $"[IdentityData: Provider={Provider}, ID={ID}, IdentityName={IdentityName}]";
}
