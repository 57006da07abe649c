/*
 * Buys one item of the shop in a saved game without a window. Run checks the arguments, opens the
 * session, lets Buy make the purchase, then saves and prints the result. Buy installs
 * NotingResults as the factory of purchase results, starts the purchase and dismisses the game's
 * messages until one of three callbacks has set the outcome. The text of that outcome also decides
 * the exit code.
 */
using Halvik.Desktop;
using Vantor.Config;
using Vantor.Config.File;
using Vantor.Saving;
using Vantor.Ui;

namespace Halvik.Tools;

/// <summary>`./tool save buy`: buys by the game's own road, answers its dialogs, and tells in one line how it went.</summary>
static class BuyCommand
{
    /// <summary>
    /// Compared with the outcome to tell success from failure; any other text is the reason why
    /// nothing was bought.
    /// </summary>
    public const string Bought = "bought";

    /// <summary>What the player says when the game asks.</summary>
    public static readonly Option<string?> Answer = Option.Text("--answer", "yes|no");

    /// <summary>The game's results, with a note of why a purchase was refused.</summary>
    sealed class NotingResults(SaveGame game) : HalvikPurchaseResultFactory
    {
        /// <summary>
        /// Stays null until a result of refusal is created; a later refusal replaces an earlier
        /// one.
        /// </summary>
        public string? Refusal { get; private set; }

        /// <summary>
        /// Also tells whether the purse could hold what is missing. When 300 are missing and there
        /// is room for only 200, the note ends with "no room for more".
        /// </summary>
        public override IPurchaseResult CreateFailurePurchaseResult(CurrencyType type, int shortage, string? source) =>
            Note(
                $"short by {type.ToString(shortage, shortStr: false)}{(game.Currency.GetCurrency(type).BalanceDistanceToMax < shortage ? ", no room for more" : "")}",
                base.CreateFailurePurchaseResult(type, shortage, source)
            );

        public override IPurchaseResult CreateUndeliverablePurchaseResult(AwardData goods) =>
            Note("no room for more", base.CreateUndeliverablePurchaseResult(goods));

        public override IPurchaseResult CreateInvalidPurchaseResult() => Note("hidden or locked", base.CreateInvalidPurchaseResult());

        /// <summary>
        /// Hands the result on unchanged, so the game goes on as it would without the note.
        /// </summary>
        IPurchaseResult Note(string refusal, IPurchaseResult result)
        {
            Refusal = refusal;
            return result;
        }
    }

    public static int Run(SaveSession session)
    {
        // Stays 1 when no COUNT is given. A COUNT that is no whole number, or is below 1, ends in
        // the usage text before the session is opened.
        var count = 1;
        if (
            session.Arguments is not ([_] or [_, _])
            || (session.Arguments is [_, var number] && !int.TryParse(number, out count))
            || count < 1
            || session.Get(Answer) is not (null or "yes" or "no")
        )
            throw new UsageException("./tool save buy ITEM [COUNT] [--answer yes|no] [--store=ok|cancel|fail|none|die]");
        session.Open();
        var (game, id) = (session.Game, session.Arguments[0]);
        var item =
            VeveduZoz.Instance.Store.Get<StoreItem>(id)
            ?? throw new UsageException($"The shop has no \"{id}\"; ./tool catalogue list store shows what it has.");
        // Waits until the store has said what it sells.
        SaveSession.Settle();
        if (item.Product != null && count > 1)
            throw new UsageException("The store sells one at a time.");
        // An item without a virtual currency shows the store's own price. That price is not
        // multiplied, which fits because such a product is sold singly. Otherwise 3 items at 250
        // make 750.
        var price = item.VirtualCurrency?.ToString((float)item.UnitPrice * count, shortStr: false) ?? item.DisplayPrice;
        var outcome = Buy(item, game, count, session.Get(Answer) == "no" ? DialogResult.No : DialogResult.Yes);
        // Settles again before saving, so that what the purchase set going can still reach the
        // save.
        SaveSession.Settle();
        session.Save();
        Console.WriteLine(
            $"{outcome}; paid {(outcome == Bought ? price : "nothing")}; {Balance(game.Currency.Basic)}, {Balance(game.Currency.Premium)}"
        );
        return session.Close(outcome == Bought ? 0 : 1);

        static string Balance(Currency purse) => purse.CurrencyType.ToString(purse.Balance, shortStr: false);
    }

    public static string Buy(StoreItem item, SaveGame game, int count, DialogResult answer)
    {
        var results = new NotingResults(game);
        // This is a static setting and must be in place before Purchase, or the reason for a
        // refusal is not noted. It stays in place after the method returns.
        StoreItemUtil.PurchaseResultFactory = results;
        string? outcome = null;
        item.Purchase(game, "tool", count)
            .HandlePurchaseResult(
                game,
                () => outcome = Bought,
                () => outcome = results.Refusal ?? "store error",
                () => outcome = results.Refusal ?? "declined"
            );
        // Each pass dismisses at most one message and then looks for an outcome. A dialog gets the
        // player's answer, any other message is cancelled. Dismissing is what lets a purchase that
        // waits for an answer go on.
        SaveSession.Until(() =>
        {
            if (MessageQueueManager.Instance.CurrentMessage?.Message is { } message)
                message.Queue!.MessageDismissed(message, message is DialogMessage ? answer : DialogResult.Cancel);
            return outcome != null;
        });
        return outcome!;
    }
}
