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

    public void CopyFrom(IdentityData other) =>
        (Provider, ID, IdentityName, HasAssertedEighteenPlus) = (
            other.Provider,
            other.ID,
            other.IdentityName,
            other.HasAssertedEighteenPlus
        );

    public override string ToString() => $"[IdentityData: Provider={Provider}, ID={ID}, IdentityName={IdentityName}]";
}
