/*
 * Takes recovery links, fetches the save under the key in the link and gives it to the save
 * manager. HandleURL sorts out other links and passes the rest to Open, which may have to wait: in
 * a coroutine until a save manager exists, or with the link in waitingURL until a busy identity
 * provider changes state. Both ways lead back into Open, which then checks everything again. Load
 * decodes what the server sent and tells the player if it was refused.
 */
using System.Collections;
using System.Text;
using Vantor.Engine;
using Vantor.Util;

namespace Vantor.Saving;

/// <summary>Opens recovery links: fetches the save that the link names and puts it in place of the player's game.</summary>
public sealed class RecoveryManager
{
    /// <summary>What a recovery link begins with.</summary>
    public const string RecoveryURLPrefix = "mvhalvik://recovery?";

    /// <summary>
    /// Static, so providers can be added before an instance exists; Open looks here for one that is
    /// signing in.
    /// </summary>
    static readonly List<IdentityProvider> ActiveIdentityProviders = [];
    static RecoveryManager? instance;

    string? waitingURL;

    static RecoveryManager() =>
        FreshStart.Add(() =>
        {
            instance = null;
            ActiveIdentityProviders.Clear();
        });

    RecoveryManager() { }

    internal static void AddIdentityProvider(IdentityProvider provider) => ActiveIdentityProviders.Add(provider);

    /// <summary>
    /// Begins to listen for links, and opens the one that launched the game. Called once at start-up, when the save manager
    /// exists.
    /// </summary>
    public static void Start()
    {
        // A second call ends here, so HandleURL is not subscribed twice.
        if (instance != null)
            return;
        instance = new();
        Zereze.Instance.OnHandleURL += HandleURL;
        // Picks up a link that arrived before the subscription above.
        if (Zereze.Instance.LastHandledURL is { } url)
            HandleURL(url);
    }

    public static void HandleURL(string url)
    {
        // A link with nothing after the prefix has no key and is ignored, like links of other
        // kinds, which stay in LastHandledURL.
        if (!url.StartsWith(RecoveryURLPrefix, StringComparison.Ordinal) || url.Length == RecoveryURLPrefix.Length)
            return;
        // Cleared because the link is now taken; otherwise Start could open it a second time.
        Zereze.Instance.LastHandledURL = null;
        (instance ??= new()).Open(url);
    }

    /// <summary>
    /// Opens a link. It waits for the player's game, which there is none without a catalogue, and while somebody signs in, because that
    /// may replace the game.
    /// </summary>
    void Open(string url)
    {
        // Open can run many times for one link, so the old observer goes first and at most one
        // remains.
        NotificationCenter.DefaultCenter.RemoveObserver(this);
        if (AbstractSaveManager.AbstractInstance == null)
        {
            ThreadingUtil.Instance.RunLater(OpenWhenThereIsAGame(url));
            return;
        }
        if (
            ActiveIdentityProviders.Find(provider =>
                provider.AuthenticationState is IdentityProvider.State.RestoringSession or IdentityProvider.State.SigningIn
            ) is
            { } busy
        )
        {
            // Only the first busy provider is watched. When it changes state, Open searches again
            // and may find another one to wait for.
            waitingURL = url;
            NotificationCenter.DefaultCenter.AddObserver(TryAgain, IdentityProvider.AuthenticationStateChangedNotification, busy);
            return;
        }
        if (SaveDoors.Transfer is not { } server)
        {
            Tell(SaveTransferError.NetworkError);
            return;
        }
        var takeAway = SaveDoors.ShowAlert(new("Loading...", "Data Recovery", Button: null));
        // The key is everything after the prefix. The loading message goes away first, whatever
        // the result, and the error counts only when there is no data.
        server.TransferFromServer(
            url[RecoveryURLPrefix.Length..],
            (data, error) =>
            {
                takeAway();
                if (data == null)
                    Tell(error);
                else
                    Load(data);
            }
        );
    }

    IEnumerator OpenWhenThereIsAGame(string url)
    {
        while (AbstractSaveManager.AbstractInstance == null)
            yield return null;
        Open(url);
    }

    void TryAgain(Notification _)
    {
        if (waitingURL is not { } url)
            return;
        // Emptied before Open is called, because Open may store the link again if a provider is
        // still busy.
        waitingURL = null;
        Open(url);
    }

    static void Load(byte[] data)
    {
        string record;
        try
        {
            // With this flag, bytes that are not valid UTF-8 throw a DecoderFallbackException,
            // which is an ArgumentException. Without it they would silently become replacement
            // characters.
            record = new UTF8Encoding(false, throwOnInvalidBytes: true).GetString(data);
        }
        catch (ArgumentException)
        {
            SaveDoors.ShowAlert(
                new(
                    "The data returned by the server could not be decoded. Please try again or contact support for more assistance.",
                    "Decoding Error"
                )
            );
            return;
        }
        var answer = AbstractSaveManager.AbstractInstance!.LoadRecoveryData(record, forSupport: true);
        var error = answer.Code;
        // Two errors get advice of their own, the others share one text with their number, and
        // success shows no message here.
        if (error == ErrorCode.InvalidUser)
            SaveDoors.ShowAlert(new(answer.ExplainOwner(), "Wrong Account"));
        else if (error == ErrorCode.IncompatibleData)
            SaveDoors.ShowAlert(
                new(
                    "You must upgrade to the latest version of the application before you can load this data",
                    "Upgrade Required.",
                    Pressed: ApplicationUtils.OpenStorePage
                )
            );
        else if (error != ErrorCode.NoError)
            SaveDoors.ShowAlert(
                new(
                    $"The data returned by the server is corrupt. ({(int)error}) Please try again or contact support for more assistance.",
                    "Decoding Error"
                )
            );
    }

    /// <summary>
    /// The last case also covers an answer with NoError but no data.
    /// </summary>
    static void Tell(SaveTransferError error) =>
        SaveDoors.ShowAlert(
            error switch
            {
                SaveTransferError.ServerError => new("The game data you are trying to load does not exist or is expired.", "No Data"),
                SaveTransferError.NetworkError => new(
                    "A network error has occurred. Please make sure you are connected to the internet and try opening the recovery link again.",
                    "Network Error"
                ),
                _ => new("An unknown error has occurred. Please try again later or contact support for more assistance.", "Unknown Error"),
            }
        );
}
