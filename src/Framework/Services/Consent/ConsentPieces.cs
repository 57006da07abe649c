using Vantor.Engine;
using Vantor.Ui;

namespace Vantor.Consent;

public enum ConsentStatus
{
    Unknown,
    NonPersonalized,
    Personalized,
}

/// <summary>The form that asks for consent; it answers on the main thread.</summary>
public interface IConsentForm
{
    void Load(Action<bool> onComplete);
    void Show(Action<bool, ConsentStatus> onComplete);
}

public interface IConsentInformation
{
    bool IsRequestLocationInEeaOrUnknown { get; }
    ConsentStatus ConsentStatus { get; }
    bool DebugInEea { get; set; }

    void RequestConsentInfoUpdate(Action<bool> onComplete);
}

public interface IConsentNativeFactory
{
    IConsentForm CreateConsentForm();
    IConsentInformation SharedConsentInfo();
}

/// <summary>Makes the pieces that need no outside service.</summary>
public sealed class ConsentNativeFactory : IConsentNativeFactory
{
    public const string Title = "Consent Required";
    public const string Question = "Show personalized ads?";

    readonly ConsentInformationImplDummy information = new();

    /// <summary>The message that asks; a game may have a dialog of its own for it.</summary>
    public Func<IQueueableMessage> MakeQuestion { get; init; } = static () => new DialogMessage(Question, Title, "Yes", "No");

    public IConsentForm CreateConsentForm() => new ConsentFormImplDummy(information, MakeQuestion);

    public IConsentInformation SharedConsentInfo() => information;
}

/// <summary>
/// Stands in for the service that knows whether consent is needed, which a test setting decides here. The answer is kept among
/// the preferences.
/// </summary>
public sealed class ConsentInformationImplDummy : IConsentInformation
{
    const string StatusKey = "ConsentStatus";

    public bool DebugInEea { get; set; }
    public bool IsRequestLocationInEeaOrUnknown => DebugInEea;
    public ConsentStatus ConsentStatus => MutableConsentStatus;

    public ConsentStatus MutableConsentStatus
    {
        get => (ConsentStatus)Preferences.GetInt(StatusKey) is var kept && Enum.IsDefined(kept) ? kept : ConsentStatus.Unknown;
        set
        {
            Preferences.SetInt(StatusKey, (int)value);
            Preferences.Save();
        }
    }

    public void RequestConsentInfoUpdate(Action<bool> onComplete) => onComplete(true);
}

/// <summary>The form as a message of the game; anything but yes is no.</summary>
public sealed class ConsentFormImplDummy(ConsentInformationImplDummy information, Func<IQueueableMessage> makeQuestion) : IConsentForm
{
    public void Load(Action<bool> onComplete) => onComplete(true);

    public void Show(Action<bool, ConsentStatus> onComplete) =>
        MessageQueueManager.Instance.SystemMessages.QueueMessage(
            makeQuestion(),
            answer =>
            {
                information.MutableConsentStatus =
                    answer.Result == DialogResult.Yes ? ConsentStatus.Personalized : ConsentStatus.NonPersonalized;
                onComplete(true, information.ConsentStatus);
            }
        );
}
