using Vantor.Engine;

namespace Vantor.Orvane;

/// <summary>Sits on the template of a house ad, whose buttons call it.</summary>
public class MortvaleAdDisplayer : Component
{
    public MortvaleAd? Ad { get; private set; }

    public virtual void SetMortvaleAd(MortvaleAd ad) => Ad = ad;

    public virtual void PerformCustomAction(string action)
    {
        Ad?.OnAdClicked(action);
        AdvertisingEvents.Instance.ActivateAdvertisingAction(Ad, action);
    }

    public virtual void Close() => Ad?.CloseAd();
}
