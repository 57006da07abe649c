/*
 * Exercises the copies of a save that the client sends to the local server, and which of them the
 * server keeps, replaces or lets expire. Upload and Download turn the callbacks of
 * GameDataTransfer into plain results by waiting with Until. Each copy is a single byte, so the
 * content that comes back tells which upload it was. The tests move Now and the network condition
 * to bring about new days, expiry and failure.
 */
using Halvik.LocalServer;
using Vantor.Engine;
using Vantor.Orvane;
using Vantor.Saving;
using Vantor.Util;

namespace Halvik.Tests.Mail;

public sealed class SpareCopyTests : MailTest
{
    public SpareCopyTests() => SwitchOn();

    static GameDataTransfer Transfer => GameDataTransfer.Instance;
    int Copies => SaveCopyCalls.List(Server).Count;

    /// <summary>
    /// The wait ends only when a key arrives, so this suits uploads that are expected to succeed.
    /// </summary>
    static string Upload(byte content, params string[] flags)
    {
        string? key = null;
        Transfer.Upload([content], flags, (given, _) => key = given);
        Until(() => key != null);
        return key!;
    }

    /// <summary>
    /// The outer null means that no answer has come yet. An answer without data is a result too,
    /// with null as its content and the error beside it.
    /// </summary>
    static (int? Content, SaveTransferError Error) Download(string key)
    {
        (int?, SaveTransferError)? result = null;
        Transfer.TransferFromServer(key, (data, error) => result = (data?[0], error.ErrorType));
        Until(() => result != null);
        return result!.Value;
    }

    [Fact]
    public void One_copy_goes_each_day_from_the_second_and_a_failed_one_is_tried_again()
    {
        Play("Ann");
        Assert.False(Transfer.AutoTransferSaveGame());
        Now = Noon.AddDays(1);
        Network.Condition = NetworkCondition.Down;
        // True means that an attempt was begun, not that it succeeded: the network is down here.
        // The failure leaves the day open, so the next call tries again, and only after that
        // success does the call return false.
        Assert.True(Transfer.AutoTransferSaveGame());
        Pass(1);
        Network.Condition = NetworkCondition.Ok;
        Assert.True(Transfer.AutoTransferSaveGame());
        Pass(1);
        Assert.False(Transfer.AutoTransferSaveGame());
        Assert.StartsWith($"{RequestParameters.Instance.UserID}-", Assert.Single(SaveCopyCalls.List(Server)).Player);
    }

    [Fact]
    public void The_server_keeps_the_last_fourteen_and_follows_the_flags()
    {
        const string beside = GameDataTransfer.DontReplaceDataKey;
        // Fifteen copies with the contents 0 to 14 are one more than the server keeps, so copy 0
        // is gone and copy 1 is the oldest left. The flag makes each stand beside the others
        // instead of replacing the one before.
        var keys = Enumerable.Range(0, 15).Select(static i => Upload((byte)i, beside)).ToArray();
        Assert.Equal((null, SaveTransferError.ServerError), Download(keys[0]));
        Assert.Equal((1, SaveTransferError.NoError), Download(keys[1]));

        // Without the flag for standing beside, this upload takes the place of copy 14. The count
        // therefore stays at fourteen while the key of copy 14 finds nothing.
        var brief = Upload(99, GameDataTransfer.ShortExpirationDateKey, GameDataTransfer.SendRecoveryLinkKey);
        Assert.Equal((14, null), (Copies, Download(keys[14]).Content));
        Assert.Contains(brief, File.ReadAllText(Assert.Single(Directory.GetFiles(Path.Combine(Server.Folder, "recovery-links")))));
        Assert.Equal((99, SaveTransferError.NoError), Download(brief));
        // Eight days are past the short expiry but not the usual one: the brief copy goes and
        // copies 1 to 13 remain.
        Now = Noon.AddDays(8);
        Assert.Equal((13, null), (Copies, Download(brief).Content));
    }

    [Fact]
    public void Whoever_knows_a_players_id_can_neither_push_out_copies_nor_take_the_recovery_link()
    {
        var key = Upload(1, GameDataTransfer.DontReplaceDataKey, GameDataTransfer.SendRecoveryLinkKey);
        var link = Assert.Single(Directory.GetFiles(Path.Combine(Server.Folder, "recovery-links")));
        // Twenty uploads for each kind of owner are more than the fourteen places, so they would
        // push out the player's copy if they counted among the player's own.
        foreach (var owner in (string?[])[null, "guessed"])
            for (var i = 0; i < 20; i++)
                Answer(owner);
        Assert.Equal((1, SaveTransferError.NoError), Download(key));
        Assert.Contains(key, File.ReadAllText(link));

        void Answer(string? owner)
        {
            var pairs = new Dictionary<string, string>
            {
                ["userID"] = $"{RequestParameters.Instance.UserID}",
                [GameDataTransfer.SendRecoveryLinkKey] = "true",
            };
            if (owner != null)
                pairs[GameDataTransfer.OwnerKey] = owner;
            var body = OrvaneWire.WriteRequest(output =>
            {
                output.WritePairs(pairs);
                output.WriteInt(1);
                output.Write([9]);
            });
            // The request goes straight to the server, because the client would add its own owner.
            // The status is 200 even so, which is why the test looks at the copy and the link
            // afterwards.
            Assert.Equal(200, Server.Answer(new("POST", GameDataTransfer.UploadPath, new Dictionary<string, string>(), body, "")).Status);
        }
    }

    [Fact]
    public void A_stalled_server_ends_as_a_network_error()
    {
        (Network.Condition, Network.SlowLatency) = (NetworkCondition.Slow, 3600);
        var begun = Clock.RealTime;
        Assert.Equal((null, SaveTransferError.NetworkError), Download("any"));
        // The latency of 3600 seconds is far beyond the limit, so the wait has to end by itself
        // after about a minute. The range leaves room for the steps in which time passes.
        Assert.InRange(Clock.RealTime - begun, 59, 62);
    }
}
