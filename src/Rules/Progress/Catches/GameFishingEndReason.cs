namespace Halvik;

/// <summary>Why a cast ended.</summary>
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
