using Halvik.Desktop;
using Halvik.LocalServer;
using Halvik.Tests.Saving;
using Vantor.Engine;
using Vantor.Orvane;
using Vantor.Ui;
using Vantor.Util;

namespace Halvik.Tests.Mail;

/// <summary>The real catalogue, screens and server, on a device whose clock is right.</summary>
public abstract class MailTest : DeviceTest
{
    protected GameServer Server { get; private set; } = null!;

    /// <summary>The folder of letters, in place of those of the content.</summary>
    protected string? Letters { get; init; }

    /// <summary>Starts the game on a day, counted from a Thursday at noon.</summary>
    protected void SwitchOn(int day = 0)
    {
        Preferences.Save();
        App.RaiseQuitting();
        Start(day: day);
        Clock.IsStepped = true;
        Clock.StartAt(Noon.AddDays(day));
        Now = Noon.AddDays(day);
        PrepareScreens();
        AbstractDialog.InitializeWithDialogPrefab(Dialog.MakeTemplate());
        RuleVocabulary.Register();
        VeveduZoz.Reinitialize();
        Server = ServerConnection.MakeInsideServer(DataFolder.Path);
        Server.LetterFolder = Letters ?? Server.LetterFolder;
        Network.Connect(() => new InsideHandler(Server, ServerSettings.InsideAddress));
        HalvikLocalNotifications.Initialize(Game);
        OrvaneBehaviour.FromSettings().DoInitialization();
        Pass(1);
    }

    protected static void Resume()
    {
        App.SetPaused(true);
        App.SetPaused(false);
        Pass(1);
    }
}
