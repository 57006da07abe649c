/*
 * Builds a letter from JSON, tracks whether the player has read or deleted it, and turns it back
 * into JSON for storage. `GenerateMessage` is the only way in: it checks the id before the private
 * constructor reads the rest. The stored state belongs to the current save game, so the same
 * letter can be read in one game and unread in another. `MessageState` puts the letter's condition
 * on top of that state without changing it. `MergeWith` carries the states over from another copy
 * of the letter, and `ToJSON` writes the keys that the constructor reads.
 */
using System.Globalization;
using Vantor.Engine;
using Vantor.Saving;
using Vantor.Util;

namespace Vantor.Orvane;

/// <summary>
/// What has become of a letter. Only the first three are stored; `Unavailable` is reported for a letter whose condition does
/// not hold.
/// </summary>
[Flags]
public enum InboxMessageState
{
    Unread = 1,
    Read = 2,
    Deleted = 4,
    Unavailable = 8,
    /// <summary>
    /// The sum of the four bits, 1 + 2 + 4 + 8; a new state needs the next free bit and a larger
    /// sum here.
    /// </summary>
    All = 15,
}

/// <summary>A letter from the server, and what the player has done with it. Sorted, the newest comes first.</summary>
public sealed class InboxMessage : ContentListItem, IComparable<InboxMessage>
{
    public const string IDKey = "messageID",
        DateKey = "messageDate",
        TextKey = "messageText",
        DateFormat = "yyyy-MM-dd";
    const string StateKey = "_internal_state",
        StatesKey = "_internal_states";

    readonly ObjectDictionary? viewConfigurations;
    readonly Conditional condition;

    /// <summary>What has become of the letter in each game, by the game's id.</summary>
    ObjectDictionary states;

    InboxMessage(ObjectDictionary json, int id)
        : base(json)
    {
        (ID, condition) = (id, new(json));
        // A missing or malformed date becomes the present moment, which sorts the letter among the
        // newest.
        MessageDate = ParseDate(Text(DateKey)) ?? Clock.DeviceNow.ToLocalTime();
        Title = Text("title") ?? "";
        MessageText = ReplacePlaceholders(Text(TextKey) ?? "");
        (Style, AppAction, ButtonTitle) = (Text("style"), Text("appAction"), Text("buttonTitle"));
        ForceRead = json.GetValueOrDefault("forceRead") is true;
        viewConfigurations = json.GetValueOrDefault("viewConfigurations") as ObjectDictionary;
        // Earlier versions kept one state for all games.
        states = json.GetValueOrDefault(StatesKey) as ObjectDictionary ?? [];
        // The single state counts only when there are no states by game. `ToJSON` writes both, so
        // with {A: Read} stored and game B current, the single "Read" is ignored and the letter is
        // unread in B.
        if (states.Count == 0 && Text(StateKey) is { } state)
            states[SaveGameExtensions.CurrentSaveID] = state;

        string? Text(string key) => json.GetValueOrDefault(key) as string;
    }

    InboxMessageState State
    {
        // States are stored by member name, so renaming `Read` or `Deleted` would turn stored
        // letters unread. A game without an entry, or with unknown text, gives `Unread`.
        get =>
            states.GetValueOrDefault(SaveGameExtensions.CurrentSaveID) switch
            {
                nameof(InboxMessageState.Read) => InboxMessageState.Read,
                nameof(InboxMessageState.Deleted) => InboxMessageState.Deleted,
                _ => InboxMessageState.Unread,
            };
        set => states.SetNewest(SaveGameExtensions.CurrentSaveID, value.ToString(), SaveGameExtensions.MostGames);
    }

    public DateTime MessageDate { get; }
    public string Title { get; }
    public string MessageText { get; }
    public string? AppAction { get; }
    public string? ButtonTitle { get; }
    public string? Style { get; }

    /// <summary>Whether the inbox opens by itself while the letter is unread.</summary>
    public bool ForceRead { get; }

    /// <summary>Whether the letter can be shown. Its condition is evaluated anew each time.</summary>
    public bool IsAvailable => State != InboxMessageState.Deleted && condition.Evaluate();
    /// <summary>
    /// Deletion is tested before the condition. A read letter whose condition fails reports
    /// `Unavailable`, yet its stored state stays `Read` and shows again once the condition holds.
    /// </summary>
    public InboxMessageState MessageState => State == InboxMessageState.Deleted || IsAvailable ? State : InboxMessageState.Unavailable;
    public bool MustShow => ForceRead && MessageState == InboxMessageState.Unread;

    public bool IsRead
    {
        get => State == InboxMessageState.Read;
        set
        {
            // Deletion is final: without this test, marking a deleted letter as read would bring
            // it back.
            if (State != InboxMessageState.Deleted)
                State = value ? InboxMessageState.Read : InboxMessageState.Unread;
        }
    }

    public static InboxMessage? GenerateMessage(ObjectDictionary? obj, out string? error)
    {
        // The id must be a number, of whichever type the parser produced; text is refused. The
        // cast below drops a fraction, so 12.0 and 12.7 both give 12.
        var id = obj?.GetValueOrDefault(IDKey) is int or long or ulong or double
            ? Convert.ToDouble(obj[IDKey], CultureInfo.InvariantCulture)
            : (double?)null;
        // A null object yields null without an error; only an object lacking a usable id is
        // reported.
        error = obj != null && id == null ? "No message ID" : null;
        return id == null ? null : new(obj!, (int)id);
    }

    public static DateTime? ParseDate(string? text) =>
        DateTime.TryParseExact(text, DateFormat, CultureInfo.InvariantCulture, DateTimeStyles.None, out var date) ? date : null;

    /// <summary>Deletes the letter for good.</summary>
    public void Delete() => State = InboxMessageState.Deleted;

    public ObjectDictionary? GetViewConfiguration(string name) => viewConfigurations?.GetValueOrDefault(name) as ObjectDictionary;

    public override void MergeWith(ContentListItem other)
    {
        if (other is not InboxMessage old)
            return;
        base.MergeWith(old);
        // The dictionary is shared, not copied, and replaces the states that came with this
        // letter's own JSON. Title, text and date stay this letter's.
        states = old.states;
    }

    public override ObjectDictionary ToJSON(ObjectDictionary? obj = null)
    {
        obj = condition.ToJSON(base.ToJSON(obj));
        (string Key, object? Value)[] members =
        [
            (IDKey, ID),
            (DateKey, MessageDate.ToString(DateFormat, CultureInfo.InvariantCulture)),
            ("title", Title),
            (TextKey, MessageText),
            ("style", Style),
            ("appAction", AppAction),
            ("buttonTitle", ButtonTitle),
            ("forceRead", ForceRead && State == InboxMessageState.Unread ? true : null),
            ("viewConfigurations", viewConfigurations),
            (StateKey, State.ToString()),
            (StatesKey, states),
        ];
        // Null members are left out, and the constructor reads an absent key as null or false.
        // Thus `forceRead` is stored only while the letter is unread in the current game.
        foreach (var (key, value) in members.Where(static member => member.Value != null))
            obj[key] = value;
        return obj;
    }

    /// <summary>
    /// The dates are swapped to put the newest first, but the ids are not: of letters 3 and 7 with
    /// equal dates, 3 comes first.
    /// </summary>
    public int CompareTo(InboxMessage? other) => other == null ? 1 : (other.MessageDate, ID).CompareTo((MessageDate, other.ID));

    /// <summary>
    /// Runs once, in the constructor, so a balance is the one at that moment, and `ToJSON` stores
    /// the filled-in text. Without a save game the currency placeholders stay as they are.
    /// </summary>
    static string ReplacePlaceholders(string text)
    {
        text = text.Replace("%NAME%", PlayerName);
        if (SaveGameExtensions.CurrentSaveGame is { } saveGame)
            foreach (var type in Enum.GetValues<CurrencyType>())
                text = text.Replace(
                    $"%{type.ToString().ToUpperInvariant()}_CURRENCY%",
                    saveGame.Currency.GetCurrency(type).DisplayBalance.ToStringInvariant()
                );
        return text.Replace("%USER_ID%", RequestParameters.Instance.UserID.ToString(CultureInfo.InvariantCulture));
    }

    /// <summary>
    /// An empty name counts as none and falls through to the next source. `SaveDoors.SignIn` is
    /// tested first, so without it the Facebook provider is not touched.
    /// </summary>
    static string PlayerName =>
        SaveDoors.SignIn != null
        && IdentityProviderFacebook.Instance is { Authenticated: true, ShortHumanReadableIdentity: { Length: > 0 } name }
            ? name
        : GameServices.Platform?.LocalUser?.UserName is { Length: > 0 } userName ? userName
        : "Player";
}
