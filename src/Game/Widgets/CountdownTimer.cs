using System.Collections;
using Vantor.Config;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Util;

namespace Halvik;

/// <summary>
/// Writes the time that is left to a date, and tells when it has come. All timers tick together, just after each whole
/// second of the game's clock.
/// </summary>
public sealed class CountdownTimer : Component
{
    const float AfterTheSecond = .01f;
    static readonly TimeSpan Second = TimeSpan.FromSeconds(1);
    static readonly List<CountdownTimer> ActiveTimers = [],
        ActiveTimerSwap = [];
    static object? activeCounter;
    DateTime toDate;

    static CountdownTimer() =>
        FreshStart.Add(static () =>
        {
            ActiveTimers.Clear();
            activeCounter = null;
        });

    /// <summary>The text that shows the time; unless it is set, the one on the same object.</summary>
    public Text? Timer { get; set; }

    /// <summary>The form of the text: {0} is for all hours, also those beyond a day, {1} for minutes, {2} for seconds.</summary>
    public string Format { get; set; } = "{0}:{1:D2}:{2:D2}";

    /// <summary>The text when the time is up; empty for zeros.</summary>
    public string ExpiredMessage { get; set; } = "";

    public event Action? OnCountdownFinished;
    public event Action<TimeSpan>? OnTimeElapsed;

    /// <summary>The date to which the timer counts. Setting it begins the countdown anew.</summary>
    public DateTime ToDate
    {
        get => toDate;
        set
        {
            toDate = TimeUtil.Truncate(value, Second);
            CatchUp();
        }
    }

    /// <summary>The expirable item whose end the timer follows.</summary>
    public string? RelatedExpirable
    {
        get;
        set
        {
            if (field == value)
                return;
            if (field != null)
                NotificationCenter.DefaultCenter.RemoveObserver(this, ExpirableItemUtil.ExpirableItemExpirationDateChangedNotification);
            if (value != null)
                NotificationCenter.DefaultCenter.AddObserver(
                    FollowExpirable,
                    ExpirableItemUtil.ExpirableItemExpirationDateChangedNotification
                );
            field = value;
        }
    }

    void FollowExpirable(Notification notification)
    {
        if (((IExpirableItem)notification.Sender!).ID == RelatedExpirable)
            ToDate = notification.UserInfo.Get(ExpirableItemUtil.ExpirationDateKey, default(DateTime));
    }

    protected override void OnCreate()
    {
        Timer ??= Get<Text>();
        Zereze.Instance.OnFocus += CatchUp;
        Zereze.Instance.OnResume += CatchUp;
    }

    protected override void OnEnable() => StartCounter(this);

    protected override void OnDisable() => StopCounter(this);

    protected override void OnDestroy()
    {
        Zereze.Instance.OnFocus -= CatchUp;
        Zereze.Instance.OnResume -= CatchUp;
        NotificationCenter.DefaultCenter.RemoveObserver(this);
    }

    void CatchUp()
    {
        if (IsRunning)
            StartCounter(this);
    }

    /// <summary>Writes the time that is left. False when there is nothing more to count.</summary>
    bool UpdateCountdown(DateTime now)
    {
        if (Timer == null)
            return false;
        var left = toDate.ToUniversalTime() - now;
        Timer.Value = Write((int)left.TotalHours, left.Minutes, left.Seconds);
        OnTimeElapsed?.Invoke(left);
        if (left >= TimeSpan.Zero)
            return true;
        Timer.Value = ExpiredMessage != "" ? ExpiredMessage : Write(0, 0, 0);
        OnCountdownFinished?.Invoke();
        // Who heard of the end may have set a new date.
        return toDate.ToUniversalTime() >= now;
    }

    string Write(int hours, int minutes, int seconds) => StringUtil.SafeFormat(Format, hours, minutes, seconds);

    public static void StartCounter(CountdownTimer timer)
    {
        var now = GameTime.Now;
        var truncated = TimeUtil.Truncate(now, Second);
        if (!timer.UpdateCountdown(truncated))
            return;
        if (!ActiveTimers.Contains(timer))
            ActiveTimers.Add(timer);
        if (activeCounter == null)
            ScheduleTick(now, truncated);
    }

    public static void StopCounter(CountdownTimer timer)
    {
        ActiveTimers.Remove(timer);
        if (ActiveTimers.Count == 0)
            CancelTick();
    }

    static void CancelTick()
    {
        ThreadingUtil.Instance.CancelRunLater(activeCounter);
        activeCounter = null;
    }

    /// <summary>Plans the next tick on real time, as clocks go on while the game stands still.</summary>
    static void ScheduleTick(DateTime realNow, DateTime truncatedNow)
    {
        CancelTick();
        activeCounter = ThreadingUtil.Instance.RunLater(TickAfter((float)(truncatedNow + Second - realNow).TotalSeconds + AfterTheSecond));
    }

    static IEnumerator TickAfter(float seconds)
    {
        yield return Wait.RealSeconds(seconds);
        Tick();
    }

    static void Tick()
    {
        activeCounter = null;
        var now = GameTime.Now;
        var truncated = TimeUtil.Truncate(now, Second);
        ActiveTimerSwap.AddRange(ActiveTimers);
        foreach (var timer in ActiveTimerSwap)
            try
            {
                if (!timer.Exists() || !timer.UpdateCountdown(truncated))
                    ActiveTimers.Remove(timer);
            }
            catch (Exception e)
            {
                World.Report(e, $"{timer} failed at a tick");
            }
        ActiveTimerSwap.Clear();
        if (ActiveTimers.Count > 0)
            ScheduleTick(now, truncated);
    }
}
