using System.Collections;
using System.Text;
using Vantor.Engine;

namespace Vantor.Util;

/// <summary>Finds out whether the network really works, by fetching a small file whose content is known. Main thread only.</summary>
public sealed class ReachabilityChecker
{
    public const string TestInternetConnectivityPath = "/ConnectionTest.txt";
    public const string TestInternetConnectivityExpectedResult = "Success!";
    public const string TestInternetConnectivityHeaderKey = "x-amz-meta-test-header";
    public const string TestInternetConnectivityExpectedHeaderValue = "correct";
    public const float CheckTimeout = 15;
    public static readonly TimeSpan CheckPeriod = TimeSpan.FromMinutes(2);

    static ReachabilityChecker? instance;

    /// <summary>When the network was checked last, on the boot clock, which nobody can set back. Null forces a new check.</summary>
    long? lastChecked;
    Action<bool>? reachabilityDeterminedCallback;

    static ReachabilityChecker() => FreshStart.Add(static () => instance = null);

    ReachabilityChecker() => Zereze.Instance.OnResume += ResetReachability;

    public static ReachabilityChecker Instance => instance ??= new();

    public static string TestInternetConnectivityURL => ServerSettings.Address + TestInternetConnectivityPath;

    public bool Checking { get; private set; }

    /// <summary>Whether the network works; null before the first result and during a check.</summary>
    public bool? IsReachable { get; private set; }

    /// <summary>Whether the file arrived with its header dropped or changed on the way.</summary>
    public bool? HeadersMangled { get; private set; }

    /// <summary>Checks the network. While the last result is fresh it answers at once; all who ask during a check share it.</summary>
    public void CheckNow(Action<bool>? callback = null)
    {
        if (IsReachable is { } known && Clock.BootMilliseconds - lastChecked <= CheckPeriod.TotalMilliseconds)
        {
            callback?.Invoke(known);
            return;
        }
        reachabilityDeterminedCallback += callback;
        if (!Checking)
            ThreadingUtil.Instance.RunLater(DoCheck());
    }

    public void ResetReachability()
    {
        lastChecked = null;
        CheckNow();
    }

    IEnumerator DoCheck()
    {
        (IsReachable, Checking) = (null, true);
        using var request = new NetworkRequest(TestInternetConnectivityURL) { Timeout = CheckTimeout, LargestAnswer = 1024 };
        yield return request.Send();
        lastChecked = Clock.BootMilliseconds;
        var reachable = request.Error == "" && request.Bytes.SequenceEqual(Encoding.UTF8.GetBytes(TestInternetConnectivityExpectedResult));
        var header = request.ResponseHeaders.GetValueOrDefault(TestInternetConnectivityHeaderKey);
        (HeadersMangled, Checking, IsReachable) = (reachable && header != TestInternetConnectivityExpectedHeaderValue, false, reachable);
        var waiting = reachabilityDeterminedCallback;
        reachabilityDeterminedCallback = null;
        waiting?.Invoke(reachable);
    }
}
