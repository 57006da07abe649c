/*
 * Drives the Facebook identity provider through login, restart and timeout, with the test class
 * itself acting as the social sign-in service. Start installs it in SaveDoors and lets time pass;
 * LogIn only stores the callback, which Answer later calls. Callback results and the provider's
 * notifications both land in heard, so their order can be compared.
 */
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Saving;
using Vantor.Util;
using State = Vantor.Saving.IdentityProvider.State;

namespace Halvik.Tests.Saving;

public sealed class SignInTests : CleanTest, ISocialSignIn
{
    readonly List<string> heard = [];
    Action<SocialAnswer>? answerLogin;
    /// <summary>
    /// The reply to Get requests. Tests replace it with an error to make restoring a session fail.
    /// </summary>
    SocialAnswer user = new(
        new ObjectDictionary
        {
            ["id"] = "7",
            ["name"] = "Ann Lake",
            ["first_name"] = "Ann",
        }
    );

    public bool IsLoggedIn { get; private set; }
    public string? AccessToken => IsLoggedIn ? "token" : null;
    public DateTime TokenExpiration => default;
    public bool IsAsking { get; private set; }

    void ISocialSignIn.Initialize(Action finished) => finished();

    void ISocialSignIn.LogIn(Action<SocialAnswer> answered) => answerLogin = answered;

    void ISocialSignIn.LogOut() => IsLoggedIn = false;

    void ISocialSignIn.Get(string request, Action<SocialAnswer> answered) => answered(user);

    IdentityProvider Start()
    {
        SaveDoors.SignIn = this;
        var provider = IdentityProviderFacebook.Instance;
        NotificationCenter.DefaultCenter.AddObserver(Hear, sender: provider);
        World.Step(70);
        return provider;
    }

    /// <summary>
    /// Cuts the name down to its middle: "IdentityProviderLoginStateChangedNotification" becomes
    /// "LoginState".
    /// </summary>
    void Hear(Notification note) => heard.Add(note.Name["IdentityProvider".Length..^"ChangedNotification".Length]);

    void Listen(IdentityProvider provider, IdentityProviderError? error) => heard.Add(error?.ToString() ?? "Success");

    void Answer(SocialAnswer answer)
    {
        // Set before the callback runs, so that the provider already finds an access token when it
        // looks for one.
        IsLoggedIn = answer.Error == null;
        answerLogin!(answer);
        World.Step(2);
    }

    [Fact]
    public void SigningInIsRememberedAndRestoredAtTheNextStart()
    {
        var provider = Start();
        provider.Login(Listen);
        Assert.False(PointerRouter.IsEnabled);
        // Refused requests leave the running one alone.
        provider.LogOutDueToError();
        // Refused with InvalidStateError while the login is running, whereas LogOutDueToError
        // leaves no trace in heard.
        provider.Logout(Listen);
        Answer(new());
        Assert.True(PointerRouter.IsEnabled);
        Assert.Equal(
            (State.Authenticated, "7", "Ann Lake"),
            (provider.AuthenticationState, provider.Identity, provider.HumanReadableIdentity)
        );
        Assert.Equal(["InvalidStateError", "Success", "LoginState", "LoginState", "Authentication"], heard);

        // The session must be in the saved preferences before the fresh start, or there would be
        // nothing to restore.
        Preferences.Save();
        StartAfresh();
        Clock.IsStepped = true;
        heard.Clear();
        provider = Start();
        // A network failure says nothing about the session, so it stays PreviouslyAuthenticated
        // and can be tried again. The expired token below ends it.
        user = new(Error: "Cannot resolve destination host");
        provider.RestorePreviousSession(Listen);
        Assert.Equal(State.PreviouslyAuthenticated, provider.AuthenticationState);
        user = new(Error: "400 The token has expired.");
        provider.RestorePreviousSession(Listen);
        Assert.Equal(State.NotAuthenticated, provider.AuthenticationState);
        Assert.Equal(["NetworkError", "AuthenticationError"], heard);
    }

    [Fact]
    public void ALoginWaitsForThePlayerButNotForTheNetwork()
    {
        var provider = Start();
        // While the player is being asked, even 600 seconds do not end the login. Once the
        // question is gone, 30 seconds without an answer do, and input is released.
        IsAsking = true;
        provider.Login(Listen);
        World.Step(600);
        Assert.Equal(State.SigningIn, provider.AuthenticationState);
        IsAsking = false;
        World.Step(30);
        Assert.Equal((State.NotAuthenticated, true), (provider.AuthenticationState, PointerRouter.IsEnabled));
        // A successful answer after the timeout must not sign the player in.
        Answer(new());
        Assert.Equal(State.NotAuthenticated, provider.AuthenticationState);
        Assert.Contains("UserCanceled", heard);
    }
}
