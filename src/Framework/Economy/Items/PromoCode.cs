using Vantor.Saving;
using Vantor.Util;

namespace Vantor.Config.File;

/// <summary>A code that players can redeem. One whose dates cannot be read is never valid.</summary>
public sealed class PromoCode(ItemSource source, int sortOrder) : Item(source, sortOrder), IPromoCode
{
    readonly ObjectDictionary contents = source.GetAward("contents") ?? [];
    AwardData? award;

    public DateTime ActivationDate { get; } = source.GetDateTime("start", DateTime.MinValue, DateTime.MaxValue);
    public DateTime ExpirationDate { get; } = source.GetDateTime("end", DateTime.MaxValue, DateTime.MinValue);
    public string Category { get; } = source.GetText("category", "local") ?? "local";

    public AwardData Award => award ??= AwardDataParser.Instance.ConstructFromDictionary(contents, null) ?? [];
}

public sealed class PromoCodeDatabase : ItemDatabase<IPromoCode, PromoCode>, IPromoCodeDatabase
{
    public PromoCodeDatabase(List<object?>? itemDefinitions) => Build(itemDefinitions);

    protected override PromoCode MakeItem(int index, string? type, ItemSource source)
    {
        // Not by the device's language: Turkish has another lower-case I.
        if (source.GetText("id") is { } code)
            source.Entry["id"] = code.ToLowerInvariant();
        return new PromoCode(source, index);
    }
}
