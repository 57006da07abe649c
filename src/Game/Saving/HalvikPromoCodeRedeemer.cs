using Vantor.Saving;

public sealed class HalvikPromoCodeRedeemer : PromoCodeRedeemer;
