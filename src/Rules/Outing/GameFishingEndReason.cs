/// Why a cast ended.
public enum GameFishingEndReason
{
    None,
    ResetAfterCast,
    ResetDuringJig,
    ReeledIn,
    LineCut,
    LineSnapped,
    LineSpit,
    FishCaught,
}
