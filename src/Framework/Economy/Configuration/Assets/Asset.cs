using Vantor.Engine;

namespace Vantor.Config.Engine;

/// <summary>A set of public fields that a settings file fills and remote values change. Others refer to it by its name.</summary>
public abstract class Asset
{
    static readonly List<Asset> Named = [];

    static Asset() => FreshStart.Add(Named.Clear);

    public string? AssetName
    {
        get;
        set
        {
            if (field == null)
                Named.Add(this);
            field = value;
        }
    }

    /// <summary>Finds the first asset of a kind and name.</summary>
    public static Asset? Find(Type type, string? name) => Named.Find(asset => asset.AssetName == name && type.IsInstanceOfType(asset));

    public virtual void OnEnable() { }

    public virtual void OnDisable() { }
}
